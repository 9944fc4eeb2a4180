/*
 * Checks how the developer console matches a typed line to a command, and that typing commands
 * works only in the development environment. The first test calls a DevCMD directly and compares
 * its answer and the name it found. The second strikes keys in a running game and reads the effect
 * from the player's gems.
 */
using Varrowmede.Engine.Input;
using Varrowmede.Player;
using Varrowmede.Tools.Commands;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Tools;

public sealed class ConsoleTests
{
    /// <summary>
    /// Case and the kind of blanks do not matter for the match, while the answer quotes the line
    /// trimmed but otherwise as typed. "mail show" fits only the first word of "clear mail", so it
    /// counts as unknown.
    /// </summary>
    [Theory]
    [InlineData("   ", "", "cmd input is empty")]
    [InlineData(" Give   1001\t5 ", "give", "exec succeed give, input: Give   1001\t5")]
    [InlineData("mail clear", "clear mail", "exec failure [clear mail  mail(letters)  clear]--away with them, input: mail clear")]
    [InlineData("mail show", "unknown cmd", "mail show\n\n#1:give\ngive  id  count  \n*****************\n")]
    [InlineData("broken", "broken", "exec exception [broken  broken]\n")]
    public void A_typed_line_runs_the_command_that_fits_it(string line, string name, string answer)
    {
        // The first argument keeps its capital G while the words arrive in lower case; give
        // succeeds only if both hold. The command broken has no function to run, which leads to
        // the exception answer.
        var console = new DevCMD("console")
            .RegisterCmd(new DevCMD("give").PushCmd("give", "").PushArg("id", "").PushArg("count", "")
                .PushExecFunction((typed, words, _) => typed.StartsWith('G') && words is ["give", "1001", "5"]))
            .RegisterCmd(new DevCMD("clear mail").PushCmd("mail", "letters").PushCmd("clear", "").PushDescription("away with them")
                .PushExecFunction((_, _, _) => false))
            .RegisterCmd(new DevCMD("broken").PushCmd("broken", ""));

        Assert.StartsWith(answer, console.ExecAdminCmd(line, out var found));
        Assert.Equal(name, found);
    }

    [Theory]
    [InlineData(ProjectConfig.ENV_DEVELOPMENT, 100)]
    [InlineData(ProjectConfig.BUILD_ENV, 0)]
    public void Only_developers_can_type_commands(string env, int gems)
    {
        using var game = GameFixture.Start();
        var player = game.Host.Service<UserData>();
        var before = player.GetGem();
        // Changes the environment after the start, so both cases start alike.
        game.Host.SetService(game.Host.Service<BuildSettings>() with { Env = env });

        Strike(Key.F1);
        game.Host.Input.Type("give 4 100");
        Strike(Key.Enter);

        Assert.Equal(before + gems, player.GetGem());

        // The ticks let the game act on one key before the next input, so F1 has taken effect
        // before the text is typed.
        void Strike(Key key)
        {
            game.Host.Input.Press(key);
            game.Host.Input.Release(key);
            game.Tick(0.1);
        }
    }
}
