/*
 * Opens a connection to the X server, asks there for raw button releases through XInput 2, and
 * counts the left ones whenever TakeCount is called. Open gives the only way to an instance and
 * returns null where this cannot work, so callers need to be ready to do without. The instance
 * owns the connection until Dispose. Events wait in the queue of the connection between calls, so
 * no thread is needed.
 */
using System.Runtime.InteropServices;

namespace Varrowmede.Engine.Raylib;

/// <summary>
/// Counts clicks on a connection of its own to the X server. The window library tells only how a button stands, and so it
/// loses the tap on a touchpad that is over before it looks.
/// </summary>
internal sealed unsafe partial class ClickCounter : IDisposable
{
    /// <summary>
    /// These values are set by the headers of X11 and XInput 2 and must not be changed.
    /// </summary>
    private const int AllMasterDevices = 1;
    private const int GenericEvent = 35;
    private const int RawButtonRelease = 16;
    private const int LeftButton = 1;

    private readonly nint display;

    private ClickCounter(nint display) => this.display = display;

    /// <summary>Null where the system has no X server or does not tell of clicks.</summary>
    public static ClickCounter? Open()
    {
        if (!OperatingSystem.IsLinux())
            return null;

        try
        {
            // A null name lets Xlib take the display from the DISPLAY variable.
            var display = XOpenDisplay(0);
            if (display == 0)
                return null;

            var bits = stackalloc byte[4];
            // The mask has one bit for each kind of event: 16 / 8 = 2 and 16 % 8 = 0, so the
            // lowest bit of the third byte is set.
            bits[RawButtonRelease / 8] = 1 << (RawButtonRelease % 8);
            var mask = new EventMask { Device = AllMasterDevices, Length = 4, Bits = bits };
            // XInput 2 wants to hear which version a client speaks before it is asked for events.
            var (major, minor) = (2, 2);
            _ = XIQueryVersion(display, ref major, ref minor);
            // Raw events are sent to root windows only, which is why clicks outside the game's own
            // window count too.
            _ = XISelectEvents(display, XDefaultRootWindow(display), ref mask, 1);
            // Xlib holds requests back in a buffer; this sends them now.
            _ = XFlush(display);
            return new ClickCounter(display);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            return null;
        }
    }

    /// <summary>Left clicks anywhere on the screen that ended since the last call.</summary>
    public int TakeCount()
    {
        var count = 0;
        // XNextEvent would block on an empty queue, so it is called only while something is
        // pending.
        while (XPending(display) > 0)
        {
            _ = XNextEvent(display, out var news);
            // The details of a generic event have to be fetched separately. Where that yields
            // nothing there is nothing to free, so skipping the rest is right.
            if (news.Type != GenericEvent || XGetEventData(display, ref news) == 0)
                continue;

            if (news.Kind == RawButtonRelease && news.Data->Button == LeftButton)
                count++;
            // Belongs to each successful XGetEventData, whether the event was counted or not.
            XFreeEventData(display, ref news);
        }

        return count;
    }

    /// <summary>
    /// Gives the connection back; TakeCount must not be called afterwards.
    /// </summary>
    public void Dispose() => _ = XCloseDisplay(display);

    [LibraryImport("libX11.so.6")]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial nint XDefaultRootWindow(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XFlush(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XPending(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XNextEvent(nint display, out News news);

    [LibraryImport("libX11.so.6")]
    private static partial int XGetEventData(nint display, ref News news);

    [LibraryImport("libX11.so.6")]
    private static partial void XFreeEventData(nint display, ref News news);

    [LibraryImport("libXi.so.6")]
    private static partial int XIQueryVersion(nint display, ref int major, ref int minor);

    [LibraryImport("libXi.so.6")]
    private static partial int XISelectEvents(nint display, nint window, ref EventMask masks, int count);

    /// <summary>
    /// Passed to native code as it stands, so the order of the fields matters. Length counts bytes,
    /// not bits.
    /// </summary>
    private struct EventMask
    {
        public int Device;
        public int Length;
        public byte* Bits;
    }

    /// <summary>
    /// Stands for the XEvent union, of which XNextEvent fills as much as it needs. 192 bytes are
    /// its full size on a 64-bit system, 24 longs of 8 bytes, and the offsets hold for that layout
    /// only.
    /// </summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    private struct News
    {
        [FieldOffset(0)]
        public int Type;

        [FieldOffset(36)]
        public int Kind;

        /// <summary>
        /// Valid only between XGetEventData and XFreeEventData.
        /// </summary>
        [FieldOffset(48)]
        public RawEvent* Data;
    }

    /// <summary>
    /// Only the one field that is read is declared. It lies at byte 56 of the native struct on
    /// 64-bit systems and holds the button number for button events.
    /// </summary>
    [StructLayout(LayoutKind.Explicit)]
    private struct RawEvent
    {
        [FieldOffset(56)]
        public int Button;
    }
}
