/*
 * Finds out what a talk changed by comparing the hero's belongings at its start and end. Watch is
 * polled: when the speaker changes, it notes the differences for the last guest, then takes a new
 * snapshot for the next. Deals grows by one entry for the start of each talk noticed and one for
 * each thing whose count changed.
 */
using Varrowmede.Battle.Npc;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Tools;

/// <param name="Count">Less than 0 for what the character took.</param>
public sealed record Deal(string Guest, string Thing, int Count);

/// <summary>Notes what the characters of a run take and give: all that the hero has more or less after a talk.</summary>
public sealed class GuestBook
{
    public const string Talk = "talk";

    private Dictionary<(string Thing, int Id), int> before = [];
    private string? guest;

    public List<Deal> Deals { get; } = [];

    /// <summary>Looks who speaks now; to be called again and again.</summary>
    public void Watch(BattleScene? scene)
    {
        var speaker = KUIManager.Instance.Dialogs.Select(NameOf).FirstOrDefault(name => name != null);
        // Without a living scene the guest and snapshot stay as they are, so an open talk is
        // settled by a later call that has one.
        if (speaker == guest || scene is not { IsAlive: true })
            return;

        // The old talk is settled before its snapshot is replaced, so one guest may follow another
        // directly.
        if (guest != null)
            Note(scene);
        if (speaker != null)
        {
            before = BelongingsOf(scene);
            Deals.Add(new Deal(speaker, Talk, 1));
        }

        guest = speaker;
    }

    private static string? NameOf(KGameDialogBase dialog) => dialog switch
    {
        NpcTalkDialog talk => GameUtils.Localization(talk.Npc.Title),
        MapTaskDialog { Task: { } task } => GameUtils.Localization(KTableManager.GetNpcByID(task.Row.StartNpc)!.Title),
        _ => null,
    };

    private static Dictionary<(string Thing, int Id), int> BelongingsOf(BattleScene scene)
    {
        var run = scene.BattleGameData;
        // Items are summed by id, and the id stays in the key so that two items of one type don't
        // merge.
        var things = run.RewardList.Concat((run as BattleGameDataRL)?.GetWeapons() ?? [])
            .GroupBy(thing => thing.ItemId)
            .ToDictionary(
                group => (KTableManager.GetItemByID(group.Key)!.Type.ToString().ToLowerInvariant(), group.Key),
                group => group.Sum(thing => thing.Count));
        foreach (var skill in run.AddedRawSkills.CountBy(skill => skill))
            things[("skill", skill.Key)] = skill.Value;
        things[("health", 0)] = scene.PlayerHp;
        if (run is BattleGameDataRL { Task.Stage: var stage })
        {
            // Flags as 0 or 1 let a task's progress show up as a change of 1, like a count.
            things[("task begun", 0)] = stage >= BattleTaskState.ACCEPTED ? 1 : 0;
            things[("task done", 0)] = stage == BattleTaskState.REWARDED ? 1 : 0;
        }

        return things;
    }

    private void Note(BattleScene scene)
    {
        var after = BelongingsOf(scene);
        foreach (var thing in after.Keys.Union(before.Keys))
        {
            // A thing missing from one snapshot counts as 0 there. Health going from 80 to 65
            // gives -15, and a new skill gives 1.
            var change = after.GetValueOrDefault(thing) - before.GetValueOrDefault(thing);
            if (change != 0)
                Deals.Add(new Deal(guest!, thing.Thing, change));
        }
    }
}
