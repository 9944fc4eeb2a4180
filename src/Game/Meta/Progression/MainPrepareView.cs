using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Gifts;
using Varrowmede.Meta.Guild;
using Varrowmede.Meta.Letters;
using Varrowmede.Meta.Season;
using Varrowmede.Meta.Shop;
using Varrowmede.Ui;

namespace Varrowmede.Meta.Progression;

[Layout("pages/MainPreparePage")]
public sealed class MainPrepareView : DialogViewBase
{
    public required Node bgRoot;

    /// <summary>One thing in the landscape that is a picture.</summary>
    public required Node decorationItem;
    public required ChapterListAdapter adapter;
    public required Node dots;
    public required Toggle dot;
    public required Text txtLocked;
    public required ComplexButtonBinder btnPlay;

    /// <summary>Stands in its place when no try is left.</summary>
    public required ComplexButtonBinder btnPlayGrey;

    /// <summary>How many tries are left, one label for each state of the ticket.</summary>
    public required List<Text> remainFree;

    /// <summary>The weapon of the workshop, with which the next run begins.</summary>
    public required Node readyWeapon;
    public required Image imgReadyWeapon;
    public required Text txtReadyWeapon;
    public required InboxBtn btnInbox;
    public required GuildDoor guildDoor;
    public required GuildHelpBtnInPrepare guildHelp;
    public required Button btnHelp;
    public required Button toMasterBtn;
    public required Button toNormalBtn;

    /// <summary>On <see cref="toMasterBtn"/>: a chapter has opened by night.</summary>
    public required Node imgNormalDot;

    /// <summary>On <see cref="toNormalBtn"/>: a chapter has opened by day.</summary>
    public required Node imgMasterDot;
    public required LoginRewardButton btnLoginReward;
    public required BattlePassBtn btnBattlePass;
    public required DailyMissionButton btnDailyMission;
    public required ChapterRewardButton btnChapterReward;
    public required ShopPackageButton btnPackage;
    public required ClipPlayer modeSwitchAnim;
    public required ClipPlayer modeTipsAnim;
}
