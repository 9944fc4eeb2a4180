using System.Security.Cryptography;
using System.Text;
using Varrowmede.Protocol.Api;
using Varrowmede.Server.Guilds;

namespace Varrowmede.Server;

/// <summary>
/// Plays the services by which players sign in: it knows them by a name and a secret. No secret is stored. What it answers as
/// proof is reckoned from both each time, so that nobody can read it here either.
/// </summary>
internal sealed class SignInService(Database database, TimeProvider time)
{
    public const string Tables = """
        CREATE TABLE IF NOT EXISTS identities (
            type INTEGER NOT NULL, name TEXT NOT NULL, salt BLOB NOT NULL, mark BLOB NOT NULL, PRIMARY KEY (type, name));
        """;

    private const int Rounds = 100_000;
    private const int SaltSize = 16;
    private const int HashSize = 32;
    private const int GuessesAtOnce = 10;
    private const double GuessesPerSecond = 0.1;

    private readonly Pace guesses = new(GuessesAtOnce, GuessesPerSecond, time);

    public void AddTo(Routes routes) => routes.AddLong<SignInRequest, SignInReply>(SignIn);

    private SignInReply SignIn(SignInRequest request)
    {
        var name = request.Name.Trim().ToLowerInvariant();
        if (name == "" || request.Secret == "")
            return new SignInReply { ErrCode = ErrorCode.ParamsError };

        var known = database.Run(() => database.Select(
            $"SELECT salt, mark FROM identities WHERE type = {request.Type} AND name = {name}",
            row => (Salt: (byte[])row[0], Mark: (byte[])row[1])).SingleOrDefault());
        if (!guesses.Allows($"{request.Type} {name}"))
            return new SignInReply { ErrCode = ErrorCode.TryAgain };

        var salt = known.Salt ?? RandomNumberGenerator.GetBytes(SaltSize);
        var hash = Rfc2898DeriveBytes.Pbkdf2(
            Encoding.UTF8.GetBytes(request.Secret), salt, Rounds, HashAlgorithmName.SHA512, 2 * HashSize);
        var (mark, proof) = (hash[..HashSize], hash[HashSize..]);
        if (request.IsNew && known.Mark == null)
            database.Run(() => database.Execute($"INSERT INTO identities VALUES ({request.Type}, {name}, {salt}, {mark})"));

        // who is new with a secret that is known asks again, because he has heard nothing
        else if (known.Mark == null || !CryptographicOperations.FixedTimeEquals(mark, known.Mark))
            return new SignInReply { ErrCode = request.IsNew ? ErrorCode.SensitiveName : ErrorCode.LoginFailed };

        return new SignInReply { ErrCode = ErrorCode.Ok, Token = Convert.ToHexStringLower(proof) };
    }
}
