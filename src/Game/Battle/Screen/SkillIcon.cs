using Varrowmede.Data;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Screen;

[Flags]
public enum SkillIconState
{
    None = 0,
    Unknown = 1,
    Normal = 2,
    Selected = 4,
    Frame = 512,
}

/// <summary>A skill as characters offer and take it: open or hidden, chosen or not.</summary>
[Layout("battle/skill_icon")]
public sealed class SkillIcon : View
{
    public Image? imgFrame;
    public Image? imgQuality;
    public Image? imgUnknown;
    public Image? imgIcon;
    public Image? imgSelectedMask;

    /// <summary>The skill's name, where there is room for it.</summary>
    public Text? SkillName;

    private SkillIconState state;

    /// <summary>Called with the icon whenever it shows another state.</summary>
    public Action<SkillIcon>? OnStateChanged { get; set; }

    public int SkillId { get; private set; }

    public Button ClickButton => Node.Get<Button>()!;

    public SkillIconState State
    {
        get => state;
        set
        {
            if (state == value)
                return;

            state = value;
            Refresh();
            OnStateChanged?.Invoke(this);
        }
    }

    /// <summary>Takes another skill; the pictures stay when there is none of that id.</summary>
    public void SetContent(int skillid)
    {
        SkillId = skillid;
        if (skillid < 1 || KTableManager.GetSkillByID(skillid) is not { } skill)
            return;

        imgIcon?.Address = skill.Icon;
        if (SkillName != null)
            KLocalizeLabel.SetText(SkillName, skill.SkillName);
    }

    public void Refresh()
    {
        const SkillIconState open = SkillIconState.Selected | SkillIconState.Normal;
        Show(imgUnknown, SkillIconState.Unknown);
        Show(imgIcon, open);
        Show(imgQuality, open);
        Show(imgSelectedMask, SkillIconState.Selected);
        Show(imgFrame, SkillIconState.Frame);
        SkillName?.Node.SetActive(state != SkillIconState.Unknown);
    }

    private void Show(Image? image, SkillIconState when) => image?.Node.SetActive((state & when) != 0);
}
