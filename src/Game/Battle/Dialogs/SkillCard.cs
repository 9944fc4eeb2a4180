using Varrowmede.Battle.Scene;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Dialogs;

/// <summary>A skill that is offered: layout <c>battle/skill</c>.</summary>
public sealed class SkillCard : View
{
    public required Image field, icon;
    public required Text txtName, txtDesc;

    /// <summary>One for each time that a run may gain the skill, filled up to this one.</summary>
    public required Image star;
    public required Node selected;

    public Button Button => Node.Get<Button>()!;

    public void Show(KTableSkill.Entry skill, BattleGameData run)
    {
        var taken = run.GetSkillAddTimes(skill.Id);
        field.Address = $"ui/field-{TierOf(skill)}";
        icon.Address = skill.Icon;
        txtName.Value = GameUtils.Localization(skill.SkillName);
        txtDesc.Value = GameUtils.Localization(run.GetSkillDesc(skill));
        GameUtils.CreateWithTemplate(Enumerable.Range(0, Math.Max(0, skill.MaxPickTimes)), star, star.Node.Parent!, (i, one, _) =>
        {
            one.Address = i <= taken ? "ui/star" : "ui/star-empty";
            GameUtils.SetAlpha(one, i <= taken ? 1 : 0.3f);
        });
    }

    /// <summary>What is rare has its price in the valley.</summary>
    public static int TierOf(KTableSkill.Entry skill) => skill.SalePrice switch
    {
        >= 90 => 4,
        >= 60 => 3,
        _ => 2,
    };
}
