/*
 * Checks the platform helpers by calling them directly, and the SDK manager by handing it messages
 * as the device would. Listeners collect the resulting events, and the test's log shows what was
 * refused. Where the device or a browser would be asked, a test puts its own function in place.
 */
using System.Drawing;
using Varrowmede.Platform;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Game.Tests.Platform;

public sealed class DeviceTests : HostTest
{
    /// <summary>
    /// Capitals make no difference, "in" and "id" share a code, and "pl" stands for the languages
    /// without one.
    /// </summary>
    [Theory]
    [InlineData("zhs", "CHS")]
    [InlineData("zh", "CH")]
    [InlineData("in", "IN")]
    [InlineData("id", "IN")]
    [InlineData("nl", "DU")]
    [InlineData("EN", "EN")]
    [InlineData("pl", "EN")]
    public void A_language_without_a_code_is_English(string device, string game) =>
        Assert.Equal(game, KPlatformUtils.SystemLangToLanguageCode(device));

    /// <summary>
    /// Minutes are cut off towards zero: -3:30 gives -3, where rounding down would give -4. Zero
    /// has a plus sign.
    /// </summary>
    [Theory]
    [InlineData(8, 0, "UTC+8")]
    [InlineData(-5, 0, "UTC-5")]
    [InlineData(0, 0, "UTC+0")]
    [InlineData(5, 45, "UTC+5")]
    [InlineData(-3, -30, "UTC-3")]
    public void A_time_zone_has_whole_hours(int hours, int minutes, string text) =>
        Assert.Equal(text, KPlatformUtils.FormatTimeZone(new TimeSpan(hours, minutes, 0)));

    /// <summary>
    /// Either edge is enough, and exactly ten is still too little.
    /// </summary>
    [Theory]
    [InlineData(10, 0, false)]
    [InlineData(11, 0, true)]
    [InlineData(0, 11, true)]
    public void A_notch_needs_more_than_ten_pixels(float x, float y, bool isThere) =>
        Assert.Equal(isThere, KPlatformUtils.IsIPhoneX(new RectangleF(x, y, 100, 100)));

    [Fact]
    public void The_device_tells_its_id_once()
    {
        var asked = 0;
        // Each call gets a new number, so two equal ids mean that the second came from memory.
        NativeBridge.Instance.Classes[KPlatformUtils.CLASS_NAME] = (method, _) => $"{method} {++asked}";

        Assert.Equal(KPlatformUtils.GetUUID(), KPlatformUtils.GetUUID());
        Assert.Equal(1, asked);
    }

    [Theory]
    [InlineData("authorized", NotificaionAuthorization.Authorized)]
    [InlineData("denied", NotificaionAuthorization.Denied)]
    [InlineData("notDetermined", NotificaionAuthorization.NotDetermined)]
    [InlineData("", NotificaionAuthorization.Denied)]
    public void An_answer_about_notifications_is_known_when_it_is_told(string told, NotificaionAuthorization authorization)
    {
        var manager = KSDKManager.Instance;
        var heard = new List<(NotificaionAuthorization, string)>();
        // Reads the authorization inside the listener, which shows that it is set before the event
        // goes out.
        manager.GetEventComp().Listen<SDKManagerEvents.SDKManagerCB>(e => heard.Add((manager.Authorization, e.cbStr)));

        manager.Receive("KoraSDK_GetNotificationSettings", told);

        Assert.Equal([(authorization, told)], heard);
        // Only the empty answer may be logged as unknown; it counts as denied.
        Assert.Equal(told == "", Log.Contains("unknown Authorization:"));
        Assert.Equal(authorization == NotificaionAuthorization.Authorized, manager.SysNotificationSwitch);
    }

    [Fact]
    public void Callbacks_of_other_names_are_refused()
    {
        var results = new List<int>();
        KSDKManager.Instance.GetEventComp().Listen<SDKManagerEvents.MailSendResult>(e => results.Add(e.result));

        // Lacks the prefix of the known callbacks. The manager must stay alive, so the name can't
        // reach anything that ends it.
        KSDKManager.Instance.Receive("Destroy");
        KSDKManager.Instance.Receive("KoraSDK_MailDone", "-1");
        // Not a number, so no event may follow; the list keeps only the -1.
        KSDKManager.Instance.Receive("KoraSDK_MailDone", "sent");

        Assert.True(KSDKManager.Instance.IsAlive);
        Assert.Equal([-1], results);
        Assert.Contains("unknown callback Destroy", Log);
    }

    [Theory]
    [InlineData("https://varrowmede.example/privacy", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("/usr/bin/true", false)]
    [InlineData("", false)]
    public void Links_open_nothing_but_pages_and_mails(string address, bool isOpened)
    {
        var opened = new List<Uri>();
        // Collects the addresses instead of opening them on the machine that runs the test.
        Host.Service<Links>().Opener = opened.Add;

        Assert.Equal(isOpened, Links.Open(address));
        Assert.Equal(isOpened ? 1 : 0, opened.Count);
    }
}
