using Varrowmede.Battle.Screen.Controls;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Ui;
using Varrowmede.Ui.Widgets;

namespace Varrowmede.Battle.Screen;

/// <summary>The parts that every battle screen has.</summary>
[Layout("Game_Dialog")]
public class GameView : DialogViewBase
{
    /// <summary>Everything that the stick needs; hidden while a boss makes its entrance.</summary>
    public required VirtualJoystick joystick;
    public required Button pauseBtn;

    /// <summary>Where nothing covers the room: in a narrow window, and between the parts at the sides of a wide one.</summary>
    public List<Rect> roomPlaces = [];

    /// <summary>Where a banner may stand, best place first.</summary>
    public List<Rect> bannerPlaces = [];

    /// <summary>What hangs over figures of the battle.</summary>
    public required Node hpParent;
    public required EnergyBar energyBar;
    public required HeroSigns heroSigns;
    public required CurrencyCollectTips currencyTips;
    public required TargetMark targetMark;
    public required Node skillTip;
    public required Text tipText;
    public required Text tipDescText;
    public required Node clearTipRoot;
    public required Text clearTips;
    public required Node bossIcon;
    public required Node finalBossIcon;
    public required Node waveInfo;
    public required Text monsterLayerText;

    /// <summary>How long the next wave takes, where the clock brings it.</summary>
    public required Node nextWave;
    public required Text refreshTimeText;
    public required Image timeToWave;
    public required Node coinRoot;
    public required AnimatedChangeLabel coin;

    /// <summary>Where flying coins end.</summary>
    public required Node coinTarget;
    public required AnimatedChangeLabel point;
    public required Node tipsUp;

    /// <summary>A red edge as long as the hero has little health left.</summary>
    public required Node danger;
    public required Image hurtWarningImg;
    public required ClipPlayer hurtWarning;
    public required GameDialogBossHp bossHp;
    public required BossSign bossAppearSign;
    public required BossSign bigBossAppearSign;
    public required DropCollectHint dropCollectHintTemplate;
    public required SkillColumn skills;
    public required DoorPointer doorPointer;
    public required Node timeScaleNode;
    public required GameTaskView taskView;

    /// <summary>Fills the screen, also beside a notch.</summary>
    public required Rect ipxTopMask;
}

/// <summary>What a run through rooms needs besides.</summary>
[Layout("Game_DialogRL")]
public sealed class GameViewRL : GameView
{
    public required Node exchangeWeaponNode;

    /// <summary>The weapon in hand, and the one that comes next.</summary>
    public required WeaponIcon weapon;
    public required WeaponIcon nextWeapon;

    /// <summary>Stands in its place while there is none.</summary>
    public required Node emptySlot;
    public required Text weaponId;
    public required Node bulletSign;
    public required Node noNeedBulletSign;
    public required Text bulletCount;

    /// <summary>Lies over the weapon in hand while its magazine is being filled.</summary>
    public required Image reloadImg;
    public required Image switchWeaponProgressImg;
    public required Button exchangeWeaponBtn;
    public required Button pickUpWeaponBtn;
    public required Image pickUpIcon;
    public required Button npcInteractiveBtn;
    public required Image npcIcon;
    public required WeaponInfo weaponInfo;
    public required ExchangeWeaponTips exchangedWeaponTips;
    public required Node talentNode;

    /// <summary>Does what its key does.</summary>
    public required Button talentBtn;
    public required Image talentIcon;
    public required Image talentCdIcon;

    /// <summary>A white copy of the icon that flies off when the talent is ready again.</summary>
    public required Image talentReady;

    /// <summary>The key that does what a flick or a double tap does.</summary>
    public required Node talentKey;
    public required RoomTip beginnerTips;
    public required Node mapFrame;
    public required Node mapTipRoot;
    public required Text mapTips;
    public required Button miniMapBtn;
    public required Button mapBtn;
    public required GameMapView miniMapView;
    public required GameMapView mapView;
    public required GameMapBattleView mapBattleView;
    public List<DoubleBossHpBar> doubleBossHps = [];
    public required RareFind rareFind;
}

/// <summary>A weapon in the frame of its quality.</summary>
public sealed class WeaponIcon : View
{
    public required Image weaponImg;
    public required Image weaponQualityBgImg;

    /// <summary>Shows an empty frame for none.</summary>
    public void Show(KTableItem.Entry? item)
    {
        weaponImg.Address = item?.Icon ?? "";
        weaponImg.Node.SetActive(item != null);
        weaponQualityBgImg.Address = item == null
            ? "ui/frame-empty"
            : KTableManager.GetEquipmentQualityUpByID(item.Quality)?.GameDialogQualityFrame ?? "";
    }
}

/// <summary>How the task of the floor goes.</summary>
public sealed class GameTaskView : View
{
    public required Button taskDlgBtn;
    public required Text stateTxt;
    public required Node bubbleRoot;
    public required Text bubbleTxt;
    public required Node completeEffectObj;
}

/// <summary>A map of rooms: the few around the hero, or the whole floor.</summary>
public sealed class GameMapView : View
{
    public required GameMapItemView roomTemplate;

    /// <summary>Names the floor.</summary>
    public required Text completeTxt;

    /// <summary>Closes the map, if it can be closed.</summary>
    public Button? btnClose;
}

/// <summary>One room on a map.</summary>
public sealed class GameMapItemView : View
{
    public required Image left;
    public required Image right;
    public required Image up;
    public required Image down;

    /// <summary>Lies over a room that the hero has not entered yet.</summary>
    public required Image mask;

    /// <summary>Tells a boss's room from afar.</summary>
    public required Image boss;
    public required Image icon;
    public required Image player;

    /// <summary>The hero's face and the sign of a room that nobody knows, where there is room for them.</summary>
    public Image? portrait;
    public Text? question;

    /// <summary>Fades the room with all that belongs to it.</summary>
    public Group canvasGroup => Node.GetOrAdd<Group>();
}

/// <summary>The room in which the hero fights, with everybody in it as a dot.</summary>
public sealed class GameMapBattleView : View
{
    public required Image template;

    /// <summary>Side of the map; any room fills it.</summary>
    public float mapSize => Node.Rect!.Size.X;
}
