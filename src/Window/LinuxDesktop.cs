using System.Runtime.InteropServices;

namespace OVMod.Window;

/// <summary>
/// Asks the player's desktop, such as GNOME or KDE, to keep the screen on. Such a desktop counts the idle time by itself,
/// whatever the X server's screen saver does, and under Wayland it alone decides.
/// </summary>
internal static unsafe class LinuxDesktop
{
    private const string Library = "libdbus-1.so.3";
    private const int SessionBus = 0, Text = 's';

    private static readonly Lock s_lock = new();
    private static volatile bool s_isWanted;
    private static nint s_connection;

    /// <summary>Returns at once, because a desktop may be slow to answer.</summary>
    public static void KeepScreenOn(bool on)
    {
        s_isWanted = on;
        // Without this variable the library would start a bus of its own.
        if (Environment.GetEnvironmentVariable("DBUS_SESSION_BUS_ADDRESS") is { Length: > 0 })
            ThreadPool.QueueUserWorkItem(static _ => Follow());
    }

    private static void Follow()
    {
        lock (s_lock)
        {
            try
            {
                if (s_isWanted && s_connection == 0)
                    Ask();
                else if (!s_isWanted && s_connection != 0)
                    Leave();
            }
            catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
            {
                // The X server's screen saver is suspended all the same.
            }
        }
    }

    private static void Ask()
    {
        s_connection = dbus_bus_get_private(SessionBus, 0);
        if (s_connection == 0)
            return;
        dbus_connection_set_exit_on_disconnect(s_connection, 0);
        var message = dbus_message_new_method_call("org.freedesktop.ScreenSaver", "/org/freedesktop/ScreenSaver", "org.freedesktop.ScreenSaver", "Inhibit");
        fixed (byte* name = "OVMod\0"u8, reason = "A game is running\0"u8)
        {
            byte* first = name, second = reason;
            _ = dbus_message_append_args(message, Text, &first, Text, &second, 0);
        }
        _ = dbus_connection_send(s_connection, message, 0);
        dbus_connection_flush(s_connection);
        dbus_message_unref(message);
    }

    /// <summary>The desktop drops a wish when the connection that it came by ends.</summary>
    private static void Leave()
    {
        dbus_connection_close(s_connection);
        dbus_connection_unref(s_connection);
        s_connection = 0;
    }

    [DllImport(Library)]
    private static extern nint dbus_bus_get_private(int type, nint error);

    [DllImport(Library)]
    private static extern void dbus_connection_set_exit_on_disconnect(nint connection, uint exits);

    [DllImport(Library)]
    private static extern nint dbus_message_new_method_call(
        [MarshalAs(UnmanagedType.LPUTF8Str)] string receiver, [MarshalAs(UnmanagedType.LPUTF8Str)] string path,
        [MarshalAs(UnmanagedType.LPUTF8Str)] string type, [MarshalAs(UnmanagedType.LPUTF8Str)] string method);

    /// <summary>In C this takes any number of types with pointers to their values, and a final 0.</summary>
    [DllImport(Library)]
    private static extern uint dbus_message_append_args(nint message, int type1, byte** value1, int type2, byte** value2, int end);

    [DllImport(Library)]
    private static extern uint dbus_connection_send(nint connection, nint message, nint serial);

    [DllImport(Library)]
    private static extern void dbus_connection_flush(nint connection);

    [DllImport(Library)]
    private static extern void dbus_message_unref(nint message);

    [DllImport(Library)]
    private static extern void dbus_connection_close(nint connection);

    [DllImport(Library)]
    private static extern void dbus_connection_unref(nint connection);
}
