/*
 * Looks through the lessons for steps that could stall or that name something absent.
 * LessonsCanBeTaken first gathers the steps of all loaded lessons by id and the steps that layouts
 * mark with a tag. It then puts each step through MistakesOf, which judges the step by its kind
 * and its place in the lesson, and MissingOf, which looks up what the step names. Both yield plain
 * strings, and the caller enters them in the ContentCheck under the file of the lesson.
 */
using System.Text.RegularExpressions;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Intro;
using Varrowmede.Ui;

namespace Varrowmede.Data.Check;

/// <summary>
/// A lesson that has begun keeps all others back. So each of its steps must follow by itself from the one before, and find
/// what it speaks of.
/// </summary>
internal static partial class LessonRules
{
    public static void LessonsCanBeTaken(ContentCheck check)
    {
        // A group for which LoadIntro gives null is dropped by OfType and is not told here.
        var lessons = IntroDefine.Groups.Select(IntroDefine.LoadIntro).OfType<IntroGroup>().ToList();
        // The lookup spans all lessons, so a step may wait for one in another lesson, and an id
        // used in two lessons counts as a double. Asking for an unknown id gives an empty
        // sequence, not an exception.
        var steps = lessons.SelectMany(lesson => lesson.Steps).ToLookup(step => step.Id);
        var targets = MarkedSteps();
        foreach (var lesson in lessons)
        {
            var file = $"assets/{IntroDefine.Folder}{lesson.Id}.json";
            for (var i = 0; i < lesson.Steps.Length; i++)
            {
                var step = lesson.Steps[i];
                // The slice holds the steps before this one. It is empty for the first step, and
                // MistakesOf knows the first step by that.
                foreach (var mistake in MistakesOf(step, lesson.Steps[..i]))
                    check.Mistake(new ContentError(file, 0, 0, $"step {step.Id}: {mistake}"));
                foreach (var name in MissingOf(step, steps, targets))
                    check.Missing(file, 0, name, $"step {step.Id}");
                if (steps[step.Id].Count() > 1)
                    check.Mistake(new ContentError(file, 0, 0, $"step {step.Id} is there twice."));
            }
        }
    }

    private static IEnumerable<string> MistakesOf(Step step, Step[] before)
    {
        // Only the first active part that the step's kind doesn't wire is told, so a second one
        // shows up once that is gone.
        if (step.Parts.Except(step.Wired).FirstOrDefault(part => part.Active) is { } strange)
            yield return $"a step of the kind {step.Kind} has no {strange.GetType().Name}.";
        // Steps of this kind need no trigger and may have conditions, but their parts have been
        // tested above.
        if (step.Kind == IntroStep.FinishBeginnerBattle)
            yield break;
        // One sure trigger is enough. The first step passes with any wired trigger, since no step
        // of the lesson comes before it, but not without one.
        if (!step.Wired.OfType<Trigger>().Any(trigger => before.Length == 0 || Follows(trigger, before)))
            yield return "what it waits for may never come.";
        if (before.Length > 0 && step.Wired.OfType<Condition>().Any())
            yield return "only the first step of a lesson may have conditions.";
    }

    /// <summary>Whether a trigger is sure to fire after these steps.</summary>
    private static bool Follows(Trigger trigger, Step[] before)
    {
        // There must be at least one earlier step; the caller tests the length before it asks.
        var last = before[^1];
        // A trigger without a case here counts as unsure. Rooms must rise: waiting for room 5
        // follows a last step that waited for room 3, not one that waited for room 5. A last step
        // that waited for no room passes as well, since All holds for nothing.
        return trigger switch
        {
            OnStepFinished next => next.TriggerId == last.Id,
            IntroTriggerBeginnerLvStart room =>
                !room.Delay && last.Wired.OfType<IntroTriggerBeginnerLvStart>().All(earlier => earlier.RoomId < room.RoomId),
            OnPageChanged { Page: IntroMainPageType.TALENT } => last.Kind == IntroStep.ToHeroPageAfterForge,
            OnDialogChanged { DialogName: Dialog.Main_Build_Dialog } => last.Wired.OfType<DoHighlightSpace>().Any(),
            IntroTriggerOnCanPickWeapon pick =>
                before.SelectMany(step => step.Wired).OfType<CreateWeapon>().Any(made => made.WeaponId == pick.WeaponId),
            _ => false,
        };
    }

    /// <summary>What a step names and is not there.</summary>
    private static IEnumerable<string> MissingOf(Step step, ILookup<int, Step> steps, HashSet<int> targets)
    {
        foreach (var talk in step.Wired.OfType<DoTalk>())
        {
            if (KTableManager.GetStringByID(talk.Content) == null)
                yield return talk.Content;
            if (!Host.Current.Assets.Exists(talk.Talk))
                yield return talk.Talk;
        }

        foreach (var next in step.Wired.OfType<OnStepFinished>().Where(next => !steps.Contains(next.TriggerId)))
            yield return $"step {next.TriggerId}";
        foreach (var weapon in step.Wired.OfType<CreateWeapon>().Where(weapon => !KTableManager.GetWeaponType().Has(weapon.WeaponId)))
            yield return $"weapon {weapon.WeaponId}";
        // Any of these three parts lifts the demand for a tag. What is yielded is the attribute as
        // a layout would have to contain it.
        if (step.NeedsTarget && !targets.Contains(step.Id) && !step.Wired.Any(part => part is DoTalkInTown or DoHighlightEquipmentInBag or DoHighlightEquipmentSlot))
            yield return $"tag=\"lesson {step.Id}\"";
    }

    /// <summary>The steps for which some layout marks what they point at.</summary>
    private static HashSet<int> MarkedSteps()
    {
        var assets = Host.Current.Assets;
        // One tag can mark several steps, and a layout without text counts as empty.
        return [.. Layouts.Addresses.SelectMany(address => TagAttribute().Matches(assets.Text(address) ?? ""))
            .SelectMany(tag => IntroTargetObject.StepsOf(tag.Groups[1].Value))];
    }

    [GeneratedRegex("tag=\"([^\"]+)\"")]
    private static partial Regex TagAttribute();
}
