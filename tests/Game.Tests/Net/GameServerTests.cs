/*
 * Runs a real game server on a temporary folder and talks to it over HTTP, to check logins,
 * tokens, saves, mail, refused requests and the rescue of a damaged database. Login, Save, Bind
 * and Mails build protocol messages, which Post sends and parses. Each test has its own folder,
 * clock and list of reports, which outlive the server, so a test can stop it, change the files and
 * start another on the same data. A login reply serves as the player's identity in later calls: it
 * holds both the account id and the session token.
 */
using System.Net;
using System.Net.Http.Headers;
using System.Security.Cryptography;
using Google.Protobuf;
using Microsoft.Data.Sqlite;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Server;
using static Varrowmede.Protocol.Api.Credential.Types;
using File = System.IO.File;

namespace Varrowmede.Game.Tests.Net;

public sealed class GameServerTests : IDisposable
{
    /// <summary>
    /// Save also writes its version under this name for players of other devices, so VerMap is
    /// looked up by it.
    /// </summary>
    private const string Device = "device-1";
    /// <summary>
    /// Must equal the page size of the database file, since page counts and offsets are worked out
    /// from it.
    /// </summary>
    private const int PageSize = 4096;

    private readonly string folder = Directory.CreateTempSubdirectory("server").FullName;
    private readonly HttpClient http = new();
    /// <summary>
    /// Servers started by Start share this list, so Assert.Single counts the reports of the whole
    /// test, not just those since the last start.
    /// </summary>
    private readonly List<string> reported = [];
    private readonly SetClock time = new();
    private GameServer server;

    private string DatabaseFile => Path.Combine(folder, "server.db");

    public GameServerTests() => server = Start();

    /// <summary>
    /// The server goes before the folder, because it keeps its database in there.
    /// </summary>
    public void Dispose()
    {
        http.Dispose();
        server.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void New_player_gets_an_account_and_finds_his_record_after_a_restart()
    {
        var first = Login(new Credential { DeviceId = Device });
        Assert.Null(first.File);
        Assert.True(first.IsUniqueDeviceWithinProject);
        Assert.Equal(ErrorCode.Ok, Save(first, gems: 70, version: 3, 1, 2));

        Restart();
        // The token is tried after a newer login from the device, so that login must not have made
        // it worthless.
        foreach (var credential in new[]
                 {
                     new Credential { DeviceId = Device },
                     Token(first),
                 })
        {
            var again = Login(credential);
            Assert.Equal(first.Account.Id, again.Account.Id);
            Assert.Equal(70, again.File.Data.GetGem());
            Assert.Equal(3u, again.File.VerMap[Device]);
            // The commands were numbered 1 and 2, and the record keeps the highest number.
            Assert.Equal(2ul, again.File.SeqId);
        }
    }

    [Fact]
    public void Save_that_was_overtaken_changes_nothing()
    {
        var player = Login(new Credential { DeviceId = Device });
        Save(player, gems: 50, version: 5, 1, 2, 3);
        // Version 4 comes after version 5 was stored. The answer is still Ok, so only the next
        // login can show that 50 gems and command 3 were kept.
        Assert.Equal(ErrorCode.Ok, Save(player, gems: 10, version: 4, 1, 2));

        var file = Login(new Credential { DeviceId = Device }).File;
        Assert.Equal(50, file.Data.GetGem());
        Assert.Equal(3ul, file.SeqId);
    }

    [Fact]
    public void Only_the_newest_login_may_save_and_only_its_own_record()
    {
        var old = Login(new Credential { DeviceId = Device });
        var newer = Login(new Credential { DeviceId = Device });
        // The old login is refused in spite of its higher version 9: what counts first is who
        // logged in last.
        Assert.Equal(ErrorCode.SaveVerionConflict, Save(old, gems: 1, version: 9, 1));
        Assert.Equal(ErrorCode.Ok, Save(newer, gems: 2, version: 1, 1));

        var other = Login(new Credential { DeviceId = "device-2" });
        // Save takes the user id from Account but the token from the reply, so this makes a valid
        // token ask for somebody else's record.
        other.Account = newer.Account;
        Assert.Equal(ErrorCode.ParamsError, Save(other, gems: 3, version: 1, 1));
        Assert.Equal(2, Login(new Credential { DeviceId = Device }).File.Data.GetGem());

        other.SessionToken = "guessed";
        Assert.Equal(ErrorCode.InvalidToken, Save(other, gems: 3, version: 1, 1));

        // a reply without a code would read as a success
        using var order = Send(new SetOrderDoneRequest(), "guessed");
        Assert.Equal(HttpStatusCode.Unauthorized, order.StatusCode);
    }

    [Fact]
    public void Token_opens_nothing_once_it_has_served_or_its_player_has_logged_out()
    {
        var first = Login(new Credential { DeviceId = Device });
        Login(Token(first));

        // the answer to that login was lost, so the first token still counts
        var second = Login(Token(first));
        Save(second, gems: 1, version: 1, 1);
        Assert.Equal(ErrorCode.InvalidToken, TryLogin(Token(first)).ErrCode);

        // who plays on somewhere else can come back here, once
        var elsewhere = Login(new Credential { DeviceId = Device });
        Assert.Equal(ErrorCode.Ok, Save(elsewhere, gems: 2, version: 2, 2));
        Assert.Equal(ErrorCode.SaveVerionConflict, Save(second, gems: 3, version: 3, 3));
        // The token of the login that was pushed aside still opens the account and finds the 2
        // gems saved elsewhere, not the refused 3. Once the new login has saved, that token is
        // spent.
        var back = Login(Token(second));
        Assert.Equal(2, back.File.Data.GetGem());
        Assert.Equal(ErrorCode.Ok, Save(back, gems: 4, version: 4, 4));
        Assert.Equal(ErrorCode.InvalidToken, TryLogin(Token(second)).ErrCode);

        using var logout = Send("/v2/login/logout", "", back.SessionToken);
        Assert.Equal(ErrorCode.InvalidToken, TryLogin(Token(back)).ErrCode);
        // Logging out ended the token of that login, while the one from elsewhere still leads to
        // the same account.
        Assert.Equal(first.Account.Id, Login(Token(elsewhere)).Account.Id);
    }

    [Fact]
    public void Social_account_opens_the_account_that_it_was_bound_to()
    {
        var facebook = new Credential { Type = CredentialType.Facebook, FacebookToken = "ada" };
        var owner = Login(new Credential { DeviceId = Device });
        Save(owner, gems: 5, version: 1, 1);
        // Bind also asks for the device to be parted from the account, which is why the next login
        // by device gets a new one.
        Assert.Equal(ErrorCode.Ok, Bind(owner, facebook).ErrCode);

        // the device has left the account, and the server says that it knows another one
        var guest = Login(new Credential { DeviceId = Device });
        Assert.NotEqual(owner.Account.Id, guest.Account.Id);
        Assert.False(guest.IsUniqueDeviceWithinProject);

        // The refusal carries the record of the account that owns the binding and a session token
        // for it, so the player can change over without signing in again.
        var refused = Bind(guest, facebook);
        Assert.Equal(ErrorCode.FacebookAlreadyBind, refused.ErrCode);
        Assert.Equal(5, refused.File.Data.GetGem());
        var token = new Credential { Type = CredentialType.SessionToken, SessionToken = refused.OriginalSessionToken };
        Assert.Equal(owner.Account.Id, Login(token).Account.Id);
        Assert.Equal(owner.Account.Id, Login(facebook).Account.Id);
    }

    [Fact]
    public void Passwords_are_guessed_slowly()
    {
        Assert.Equal(ErrorCode.Ok, SignIn("right", isNew: true));
        // Nine wrong guesses are answered as failures. The try after them is held up even though
        // its password is right, so the answer tells a guesser nothing; 15 seconds later the same
        // password works.
        for (var guess = 1; guess < 10; guess++)
            Assert.Equal(ErrorCode.LoginFailed, SignIn($"wrong {guess}"));
        Assert.Equal(ErrorCode.TryAgain, SignIn("right"));
        time.Now += TimeSpan.FromSeconds(15);
        Assert.Equal(ErrorCode.Ok, SignIn("right"));

        ErrorCode SignIn(string secret, bool isNew = false) => Post<SignInReply>(
            new SignInRequest { Type = CredentialType.Facebook, Name = "ada", Secret = secret, IsNew = isNew }, "").ErrCode;
    }

    [Fact]
    public void Mail_stays_until_its_player_removes_it()
    {
        var player = Login(new Credential { DeviceId = Device });
        var other = Login(new Credential { DeviceId = "device-2" });
        server.SendMail(player.Account.Id, new MailContent { Title = "Hello" }, TimeSpan.FromDays(1));
        // A lifetime of zero has run out at once, so this letter must never be listed.
        server.SendMail(player.Account.Id, new MailContent { Title = "Too late" }, TimeSpan.Zero);

        var mail = Assert.Single(Mails(player));
        Assert.Equal("Hello", mail.Content.Title);
        Assert.Empty(Mails(other));

        var removal = new ReadMailRequest { MailIds = { mail.Id } };
        // The reply is not looked at: what matters is that another player's request leaves the
        // letter where it is.
        Post<ReadMailReply>(removal, other.SessionToken);
        Assert.Single(Mails(player));
        Post<ReadMailReply>(removal, player.SessionToken);
        Assert.Empty(Mails(player));

        server.SendMail(player.Account.Id, new MailContent { Title = "Hello again" }, TimeSpan.FromDays(1));
        Assert.Single(Mails(player));
        time.Now += TimeSpan.FromDays(2);
        Assert.Empty(Mails(player));
    }

    [Fact]
    public void New_players_and_nobody_else_get_the_letter_of_welcome()
    {
        var veteran = Login(new Credential { DeviceId = Device });
        server.Dispose();
        // Uses the same folder, so the veteran is already known when the letter of welcome is
        // introduced. This server gets neither the test's clock nor its list of reports.
        server = new GameServer(new ServerOptions { DataFolder = folder, Welcome = new MailContent { Title = "Welcome" } });
        Assert.Empty(Mails(Login(Token(veteran))));

        // The player is created by the first login and logs in again, and Single shows that the
        // second login brought no second letter.
        Login(new Credential { DeviceId = "device-2" });
        var newcomer = Login(new Credential { DeviceId = "device-2" });
        Assert.Equal("Welcome", Assert.Single(Mails(newcomer)).Content.Title);
    }

    [Fact]
    public void Nonsense_is_reported_and_harms_nobody()
    {
        // The line break in the body matters, because the report quoting it has to stay on one
        // line.
        using var reply = Send("/v2/login/login", "nonsense\n{", "");
        Assert.Equal(HttpStatusCode.BadRequest, reply.StatusCode);
        var line = Assert.Single(reported);
        Assert.StartsWith("/v2/login/login: ", line, StringComparison.Ordinal);
        Assert.DoesNotContain('\n', line);
        Login(new Credential { DeviceId = Device });
    }

    [Theory]
    [InlineData("Host", "evil.example", HttpStatusCode.Forbidden)]
    [InlineData("Origin", "http://evil.example", HttpStatusCode.Forbidden)]
    [InlineData("Origin", "null", HttpStatusCode.Forbidden)]
    [InlineData("Host", "localhost", HttpStatusCode.OK)]
    public void Web_pages_are_refused(string header, string value, HttpStatusCode status)
    {
        using var reply = Send("/v2/misc/heartbeat", "", "", message => message.Headers.Add(header, value));
        Assert.Equal(status, reply.StatusCode);
    }

    [Fact]
    public void Date_that_was_ahead_once_hides_no_letter_for_good_and_denies_nobody_help()
    {
        var player = Login(new Credential { DeviceId = Device });
        server.SendMail(player.Account.Id, new MailContent { Title = "Hello" }, TimeSpan.FromDays(30));
        var guild = Post<CreateGuildReply>(new CreateGuildRequest { Name = "LeftBoots", AllowJoin = 2 }, player.SessionToken);
        var help = new CreateSupportRequest { GuildId = guild.GuildInfo.GuildId, IsForceCreate = true };

        // The letter lives 30 days, so 40 days ahead it has run out. It must be hidden but not
        // deleted, as it is expected back when the clock is set right.
        time.Now += TimeSpan.FromDays(40);
        Restart();
        Assert.Empty(Mails(player));
        // Two requests for help pass at the advanced date and the third has to wait, so the server
        // now remembers times that lie in the future once the clock goes back.
        foreach (var answer in new[] { ErrorCode.Ok, ErrorCode.Ok, ErrorCode.SupportCoolingTime })
            Assert.Equal(answer, Ask());

        time.Now -= TimeSpan.FromDays(40);
        Restart();
        Assert.Single(Mails(player));
        // Two days after the letter the clock is still 38 days short of those remembered requests.
        // A plain comparison with them would go on refusing.
        time.Now += TimeSpan.FromDays(2);
        Assert.Equal(ErrorCode.Ok, Ask());

        ErrorCode Ask() => Post<CreateSupportReply>(help, player.SessionToken).ErrCode;
    }

    [Theory]
    [InlineData(1970)]
    [InlineData(2107)]
    public void Machine_that_has_lost_its_date_lets_its_player_in(int year)
    {
        time.Now = new DateTimeOffset(year, 1, 1, 0, 0, 0, TimeSpan.Zero);
        // The clock is off by decades, yet the time told to the game must pass its own test of a
        // sensible date.
        Assert.True(TimeUtils.IsSensible(Login(new Credential { DeviceId = Device }).ServerTime));
    }

    [Fact]
    public void Damaged_database_is_set_aside_and_without_its_copy_the_players_begin_anew()
    {
        var lost = Login(new Credential { DeviceId = Device });
        server.Dispose();
        // The pattern takes in the copy as well as the database, so there is nothing left to
        // rescue from.
        foreach (var file in Directory.GetFiles(folder, "*.db"))
            File.WriteAllText(file, new string('x', 5000));

        server = Start();
        Assert.Contains("is damaged and was set aside", Assert.Single(reported));
        Assert.Equal(Path.Combine(folder, "server.db.damaged"), server.TakeSetAside());
        // The path is handed out once; asking again gives null.
        Assert.Null(server.TakeSetAside());
        Assert.NotEqual(lost.Account.Id, Login(new Credential { DeviceId = Device }).Account.Id);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_is_left_of_a_damaged_database_goes_on(bool isNoticedAtStart)
    {
        var player = Login(new Credential { DeviceId = Device });
        // The 2000 commands make the log long enough for DamageLog to hit it with the last eight
        // pages of the file.
        Save(player, gems: 70, version: 1, [.. Enumerable.Range(1, 2000).Select(number => (ulong)number)]);
        server.SendMail(player.Account.Id, new MailContent { Title = "Hello" }, TimeSpan.FromDays(1));
        server.Dispose();
        // Either the damage is done while no server runs and the next start finds it, or a running
        // server comes upon it during the save below.
        if (!isNoticedAtStart)
            server = Start();
        DamageLog();
        if (isNoticedAtStart)
            server = Start();

        // The login from before the damage is used again, so the rescue must have kept the session
        // and not just the record.
        Assert.Equal(ErrorCode.Ok, Save(player, gems: 80, version: 2, 2001));
        Assert.Contains("is damaged and was set aside", Assert.Single(reported));
        player = Login(new Credential { DeviceId = Device });
        Assert.Equal(80, player.File.Data.GetGem());

        // the next rescue brings back nothing that was taken since
        Post<ReadMailReply>(new ReadMailRequest { MailIds = { Assert.Single(Mails(player)).Id } }, player.SessionToken);
        server.Dispose();
        // With the database gone the server has to start from its copy. The letter just removed
        // must be missing there too, or a rescue would bring it back.
        File.Delete(DatabaseFile);
        server = Start();
        Assert.Empty(Mails(player));
    }

    [Fact]
    public void No_page_that_is_lost_takes_the_player_with_it()
    {
        var player = Login(new Credential { DeviceId = Device });
        Save(player, gems: 70, version: 1, 1);
        server.Dispose();
        // Taken after the server has closed its files, so each loss below starts from the same
        // complete state.
        var whole = Directory.GetFiles(folder).ToDictionary(file => file, File.ReadAllBytes);
        var pages = whole[DatabaseFile].Length / PageSize;
        // There is one loss for each page, so with the six written out below this makes 26 to 106
        // starts of the server.
        Assert.InRange(pages, 20, 100);
        Action[] losses =
        [
            () => File.Delete(DatabaseFile),
            () => File.WriteAllBytes(DatabaseFile, []),
            () =>
            {
                File.Delete(DatabaseFile);
                // Opening a missing file creates it, so this leaves a valid database without
                // tables, unlike the missing and the empty file above.
                Change("PRAGMA user_version = 1");
            },
            () => File.Move(Path.Combine(folder, "server-copy.db"), DatabaseFile, overwrite: true),
            () => Change("UPDATE records SET file = x'ffffff'"),
            () => Change("UPDATE records SET file = x'0a00'"),
            .. Enumerable.Range(0, pages).Select<int, Action>(page => () => Overwrite(page)),
        ];
        foreach (var lose in losses)
        {
            // Puts back the contents of the saved files, undoing the last loss and what the rescue
            // wrote over them.
            foreach (var (file, content) in whole)
                File.WriteAllBytes(file, content);
            lose();
            server = Start();
            // The token is tried before the device, so the session must survive by itself and not
            // through a new login.
            Assert.Equal(70, Login(Token(player)).File?.Data.GetGem());
            Assert.Equal(70, Login(new Credential { DeviceId = Device }).File?.Data.GetGem());
            server.Dispose();
        }

        // Writes noise over one page and leaves the rest, as OpenWrite does not shorten the file.
        // Page 3 begins at byte 12288, and page 0 holds the header of the database.
        void Overwrite(int page)
        {
            using var file = File.OpenWrite(DatabaseFile);
            file.Position = page * PageSize;
            file.Write(RandomNumberGenerator.GetBytes(PageSize));
        }
    }

    [Fact]
    public void Killed_server_leaves_every_answered_save_in_the_database_itself()
    {
        var player = Login(new Credential { DeviceId = Device });
        Save(player, gems: 70, version: 1, 1);
        // Read while the server still runs, because closing it could write more to the file. With
        // the other files deleted and this one put back, the save has to be in the database alone.
        var killed = File.ReadAllBytes(DatabaseFile);
        server.Dispose();
        foreach (var file in Directory.GetFiles(folder))
            File.Delete(file);
        File.WriteAllBytes(DatabaseFile, killed);
        server = Start();
        Assert.Equal(70, Login(Token(player)).File?.Data.GetGem());
    }

    [Fact]
    public void Record_that_cannot_be_read_locks_nobody_out()
    {
        var player = Login(new Credential { DeviceId = Device });
        Save(player, gems: 70, version: 1, 1);
        // The server stays up and only the stored record is spoilt. The login still succeeds, with
        // no file instead of an error.
        Change("UPDATE records SET file = x'ffffff'");
        Assert.Null(Login(new Credential { DeviceId = Device }).File);
    }

    /// <summary>Overwrites pages of the log in the middle of the file.</summary>
    private void DamageLog()
    {
        // a change of somebody else makes the server read it anew
        Change("PRAGMA user_version = 1");
        // The sharing mode lets the file be opened while a running server holds it.
        using var file = new FileInfo(DatabaseFile)
            .Open(FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite);
        // Eight pages are 32768 bytes. A shorter file would give a negative position and throw, so
        // there must be enough saved beforehand.
        file.Position = file.Length - (8 * PageSize);
        file.Write(Enumerable.Repeat((byte)'x', 8 * PageSize).ToArray());
    }

    /// <summary>Does something to the database behind the server's back.</summary>
    private void Change(string statement)
    {
        // Without pooling the file is let go as soon as the connection is disposed; a pooled one
        // could stay open and get in the way of tests that delete or replace the file.
        using var database = new SqliteConnection($"Data Source={DatabaseFile};Pooling=False");
        database.Open();
        using var change = database.CreateCommand();
        change.CommandText = statement;
        change.ExecuteNonQuery();
    }

    private void Restart()
    {
        server.Dispose();
        server = Start();
    }

    private GameServer Start() => new(new ServerOptions { DataFolder = folder, Time = time, Report = reported.Add });

    private IEnumerable<Mail> Mails(LoginReplyV2 login) =>
        Post<GetNewMailReply>(new GetNewMailRequest(), login.SessionToken).Mails;

    private static Credential Token(LoginReplyV2 login) =>
        new() { Type = CredentialType.SessionToken, SessionToken = login.SessionToken };

    /// <summary>
    /// Fails the test at once if the login is refused; use TryLogin where a refusal is expected.
    /// </summary>
    private LoginReplyV2 Login(Credential credential)
    {
        var reply = TryLogin(credential);
        Assert.Equal(ErrorCode.Ok, reply.ErrCode);
        return reply;
    }

    private LoginReplyV2 TryLogin(Credential credential) =>
        Post<LoginReplyV2>(new LoginRequestV2 { Credential = credential }, "");

    private BindCredentialReplyV2 Bind(LoginReplyV2 player, Credential credential) => Post<BindCredentialReplyV2>(
        new BindCredentialRequestV2 { Credential = credential, DivorceDevice = true }, player.SessionToken);

    /// <summary>
    /// Item 4 is what GetGem reads back. The numbers in commands become the SeqId of the single
    /// commands, and the token comes from the same reply as the user id, so a changed reply can set
    /// the two against each other.
    /// </summary>
    private ErrorCode Save(LoginReplyV2 player, int gems, uint version, params ulong[] commands)
    {
        var file = new FileV2
        {
            UserId = player.Account.Id,
            Data = new PBUserData { StackableItems = { [4] = new GameItemInternal { ItemId = 4, Count = gems } } },
            VerMap = { [Device] = version },
            Cmds = new FileCmds { Commands = { commands.Select(number => new FileCmd { SeqId = number }) } },
        };
        return Post<SaveFileReplyV2>(new SaveFileRequestV2 { Files = { file } }, player.SessionToken).ErrCode;
    }

    /// <summary>
    /// Parses the body whatever the HTTP status is, so refusals show up in the error code. Tests
    /// about the status call Send instead.
    /// </summary>
    private T Post<T>(IMessage request, string token)
        where T : IMessage, new()
    {
        using var response = Send(request, token);
        using var reader = new StreamReader(response.Content.ReadAsStream());
        return KProto.Parse<T>(reader.ReadToEnd());
    }

    private HttpResponseMessage Send(IMessage request, string token) =>
        Send(RequestPath.Of(request), KProto.Format(request), token);

    /// <summary>
    /// The change comes last, so a test can add to the finished message. The caller has to dispose
    /// the response.
    /// </summary>
    private HttpResponseMessage Send(string path, string body, string token, Action<HttpRequestMessage>? change = null)
    {
        using var message = new HttpRequestMessage(HttpMethod.Post, server.Address + path);
        message.Content = new StringContent(body);
        message.Headers.Authorization = new AuthenticationHeaderValue("bearer", token);
        change?.Invoke(message);
        return http.Send(message);
    }
}
