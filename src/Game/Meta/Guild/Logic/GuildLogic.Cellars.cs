using System.Globalization;
using Varrowmede.Data;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Meta.Guild.Logic;

/// <content>What the server hears of battles in the cellars.</content>
public sealed partial class GuildLogic
{
    /// <summary>
    /// Lets the guild hear of a battle: first the card, which may be good for everybody, and once that has arrived the points, for
    /// with them the report is done.
    /// </summary>
    /// <param name="onEnd">Runs also if nobody has answered; then the report stays.</param>
    public static void Tell(GuildBattleReport report, KGameEventComponent events, Action? onEnd = null)
    {
        events.Send(new GameEvents.GuildRequestEvent(CardOf(report), reply =>
        {
            if (GuildRequest.IsHeard(reply))
                events.Send(new GameEvents.GuildRequestEvent(PointsOf(report), _ => onEnd?.Invoke()));
            else
                onEnd?.Invoke();
        }));
    }

    /// <summary>Tells of battles of which the server has not heard: the program ended before, or nobody answered.</summary>
    private void SendReports()
    {
        foreach (var report in Player.Guild.Reports.ToList())
            Tell(report, GetEventComp());
    }

    /// <summary>Reports what a battle in the cellars has brought.</summary>
    private void OnGuildRequestEvent(GameEvents.GuildRequestEvent wish)
    {
        switch (wish.RequestParam)
        {
            case GuildActivityUploadScoreRequest score:
                GuildRequest.Send<GuildActivityUploadScoreReply>(score, null, reply =>
                {
                    if (GuildRequest.IsHeard(reply))
                        Player.Guild.ForgetReport(score.BattleId);
                    wish.OnSucceed?.Invoke(reply);
                });
                break;
            case GuildActivityGainGuildBuffRequest buff:
                GuildRequest.Send<GuildActivityGainGuildBuffReply>(buff, null, reply =>
                {
                    if (reply is { ErrCode: ErrorCode.Ok })
                    {
                        Player.Guild.SaveGuildActivityInfoAfterBattle(buff.GuildId, buff.ActivityId, reply.Period);
                        GetEventComp().Send(new GameEvents.RefreshDungeonBuff(reply));
                    }

                    wish.OnSucceed?.Invoke(reply);
                });
                break;
        }
    }

    private static GuildActivityGainGuildBuffRequest CardOf(GuildBattleReport report)
    {
        var card = KTableManager.GetGuildDungeonEventByID(report.Card);
        return new GuildActivityGainGuildBuffRequest
        {
            BattleId = report.BattleId,
            GuildId = report.GuildId,
            ActivityId = report.ActivityId,
            BuffId = card?.Id ?? 0,
            BuffRare = card?.Quality ?? 0,
            BuffType = card?.SeverFlag ?? 0,
            Duration = int.TryParse(card?.EventParamB, CultureInfo.InvariantCulture, out var seconds) ? seconds : 0,
        };
    }

    private static GuildActivityUploadScoreRequest PointsOf(GuildBattleReport report) => new()
    {
        BattleId = report.BattleId, GuildId = report.GuildId, ActivityId = report.ActivityId, Score = report.Score,
    };
}
