/*
 * Lists gallery pieces by name, by the place they need and by the function that opens them on a
 * holder node. Most of these functions call one part of the application and write its result on
 * the screen through AddReadout, so that a picture or a text dump shows whether it worked. Others
 * start a component, a dialog or a scene instead. Several work on shared state, such as settings,
 * the signed-in user or the current scene, which outlives the piece.
 */
using System.Security.Cryptography;
using System.Text;
using Compression;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Tools.Gallery;

/// <summary>Gallery pieces of the application's core: scripts, scene events, small scenes and helpers.</summary>
public sealed class CoreShelf : IGalleryShelf
{
    /// <summary>
    /// Reading the list only creates the entries; nothing of a piece runs before its function is
    /// called.
    /// </summary>
    public IEnumerable<GalleryPiece> Pieces =>
    [
        new("script-flow", GalleryPlace.Screen, OpenScriptFlow),
        new("scene-event", GalleryPlace.Screen, OpenSceneEvent),
        new("screen-figures", GalleryPlace.Screen, OpenScreenFigures),
        new("helper-values", GalleryPlace.Screen, OpenHelperValues),
        new("rsa-round-trip", GalleryPlace.Screen, OpenRsaRoundTrip),
        new("push-message", GalleryPlace.Screen, OpenPushMessage),
        new("packed-bytes", GalleryPlace.Screen, OpenPackedBytes),
        new("device-sign-in", GalleryPlace.Screen, OpenDeviceSignIn),
        new("revenue-report", GalleryPlace.Screen, holder =>
        {
            // The last line of the log is read straight afterwards, so the report must be in the
            // file when Revenue returns.
            ThirdPartyManager.Instance!.Revenue("GOLD_CHEST", "EUR", 4.99m);
            AddReadout(holder, File.ReadLines(EventLog.FilePath).Last());
        }),
        new("forgotten-player", GalleryPlace.Screen, OpenForgottenPlayer),
        new("hard-reset", GalleryPlace.Screen, _ => new Node("Reset").Add<OVResetManager>().deleteAll()),
        new("loading-scene", GalleryPlace.Screen, holder =>
        {
            // The target is set before the component exists, so that it is known when the
            // component starts.
            OVLoadingScene.SetLoadingScene("EmptyScene");
            holder.Add<OVLoadingScene>();
        }),
        new("ship-tool", GalleryPlace.Screen, _ =>
        {
            // The name has to be registered before Load can ask for it.
            Boot.RegisterScene("show/scenes", "ships");
            Scenes.Load("ships");
        }),
        new("dodge-costs", GalleryPlace.Lobby, OpenDodgeCosts),
        new("lobby-cover", GalleryPlace.Lobby, _ => Loop.FindFirst<LobbyDialog>()!.ActiveProgressCover(true)),
        new("maintenance-notice", GalleryPlace.Lobby, _ =>
            AssetDownloader.Instance?.VerifyMaintenance(notice => DialogManager.OpenMaintenanceDialog(notice?.message ?? "There is no notice."), null)),
    ];

    /// <summary>
    /// The text takes over the holder's layer, so it is drawn together with the rest of the piece.
    /// </summary>
    private static void AddReadout(Node holder, string text = "") =>
        new Node("Readout", holder, holder.Layer).Add(new Label { CenterX = 0, CenterY = 0, FontSize = 24, Text = text });

    /// <summary>A script that opens a panel, waits for a click, and then for the profile dialog.</summary>
    private static void OpenScriptFlow(Node holder)
    {
        var panel = new Node("Panel", holder, holder.Layer);
        panel.Add<Panel>();
        AddReadout(panel, "Click anywhere, then open the profile");
        var flow = new Node("Flow", holder);
        // The flow stays inactive until its states and the ScriptFlow are in place, so that it
        // does not start half built.
        flow.SetActive(false);
        // Each state names its successor, and the event "next" leads there: Opening, Shown, Touch,
        // Profile, Closing. The finish event of an action must equal the event of the transition,
        // or the flow stays where it is.
        AddState("Opening", new OpenOVPanel { m_targetObject = panel, m_finishEvent = "next" }, "Shown");
        AddState("Shown", new IsActiveOVUIPanel { m_targetObject = panel, m_finishEvent = "next" }, "Touch");
        AddState("Touch", new IsTouchScreen { m_sendEvent = "next" }, "Profile");
        AddState("Profile", new IsOpenDialog { m_dialogName = "PROFILE_DIALOG", m_finishEvent = "next" }, "Closing");
        // The same action as in the first state, now closing the panel. It names no finish event,
        // as no state follows.
        AddState("Closing", new OpenOVPanel { m_targetObject = panel, m_isOpen = false }, "");
        flow.Add<ScriptFlow>();
        flow.SetActive(true);

        void AddState(string name, ScriptAction action, string next)
        {
            // The node's name is what other states give as their next state, so the two must
            // match.
            var state = new Node(name, flow);
            state.SetActive(false);
            state.Add(new ScriptTransition { m_event = "next", m_state = next });
            state.Add(action);
        }
    }

    private static void OpenSceneEvent(Node holder)
    {
        var promotion = new OVEventPVEPlay { m_eventKey = "GALLERY_EVENT", m_stageId = "100101", m_messageId = "OPEN_IN_BROWSER", m_webUrl = "http://localhost/" };
        holder.Add(promotion);
        // The stage equals m_stageId above. Availability is read after this check and before
        // Execute, so the text shows the outcome of the check alone.
        promotion.Check("PVE", "100101");
        AddReadout(holder, promotion.IsAvailable ? "Available" : "Not available");
        promotion.Execute();
    }

    private static void OpenScreenFigures(Node holder)
    {
        holder.Add(new ASShowFps { m_updateInterval = 0.1 });
        var index = new Helper.Index { ID = 7 };
        holder.Add(index);
        AddReadout(holder, Utils.StringFormat("{0}, object {1}", OVSystem.ScreenAspectRatio, index.ID));
    }

    /// <summary>Shows the results of small helper functions for texts, dates and objects.</summary>
    private static void OpenHelperValues(Node holder)
    {
        // A decoy: this "Near" has no child, so the search for "Near/Far" must go on to the one
        // below "Middle".
        new Node("Near", holder);
        var far = new Node("Far", new Node("Near", new Node("Middle", holder)));
        var (cell, last, size) = (default(Point), default(Point), default(Size));
        cell.Set(3, 4);
        // Copies the cell and then clears the copy; the text shows that the cell keeps 3 and 4.
        last.Set(cell);
        last.Clear();
        size.Set(5, 6);
        // Some inputs sit on an edge. The two dates are 26 hours apart but cross two midnights,
        // which tells calendar days from full days. The vectors differ by exactly the tolerance,
        // and the time stamp is one minute after the start of 1970.
        AddReadout(holder, string.Join("; ",
            Utils.Color2String(Utils.ParseColor("1,0.5,0,1")),
            Utils.Vector2String(Utils.ParseVector2("3,-4")),
            Utils.DateDiff("D", new(2024, 3, 1, 23, 0, 0), new(2024, 3, 3, 1, 0, 0)),
            Utils.FindRecursivelyChild(holder, "Near/Far") == far,
            Utils.DictionaryToObject<OVChatHandshake>(new Dictionary<string, object> { ["cn"] = "12" }).cn,
            Vector3.Zero.EqualsEpsilon(new Vector3(0.1f, 0, 0), 0.1f),
            $"{cell}, last {last == Point.None}, height {size.m_height}",
            UCTime.ToString(UCTime.UnixTimestamp2DateTime(60))));
    }

    private static void OpenDodgeCosts(Node holder)
    {
        var vocations = OVVocationConfigure.Instance!;
        // Units with the same vocation and cost give equal lines, which Distinct merges below.
        var costs = PlayerManager.LocalPlayer!.CharacterInventory.GetList().Select(unit => $"{unit.Reference?.Vocation}: {vocations.DodgeCost(unit)} of {vocations.MaxDodgeValue}");
        AddReadout(holder, string.Join('\n', costs.Distinct()));
    }

    private static void OpenRsaRoundTrip(Node holder)
    {
        using var rsa = RSA.Create(2048);
        // Encrypts with the public key and decrypts with the private key of the same pair, so the
        // text should read "Round 12".
        var secret = OVRSAHelper.RSAEncrypt("12", Key(false));
        AddReadout(holder, "Round " + OVRSAHelper.RSADecrypt(secret, Key(true)));

        // The helper is given its key as XML in Base64. True includes the private part.
        string Key(bool isPrivate) => Convert.ToBase64String(Encoding.UTF8.GetBytes(rsa.ToXmlString(isPrivate)));
    }

    private static void OpenPackedBytes(Node holder)
    {
        // 203 bytes, mostly one repeated value, which packs well. The sizes go in as the room of
        // 300 bytes and come back as the bytes used, so only that much is unpacked and compared.
        byte[] plain = [.. Enumerable.Repeat((byte)7, 200), 1, 2, 3], packed = new byte[300], back = new byte[300];
        int packedSize = packed.Length, size = back.Length;
        var isWhole = CLHA.Compress(plain, plain.Length, packed, ref packedSize) && CLHA.Uncompress(packed, packedSize, back, ref size)
            && back.AsSpan(0, size).SequenceEqual(plain);
        AddReadout(holder, $"{plain.Length} bytes in {packedSize}, whole: {isWhole}");
    }

    private static void OpenDeviceSignIn(Node holder)
    {
        var identity = FirebaseManager.Instance!;
        identity.GUIDSingnIn();
        // Kept before the second sign-in to compare the two users. The null test below keeps two
        // failed sign-ins from counting as the same user.
        var first = identity.SingnInUser;
        identity.GUIDSingnIn();
        AddReadout(holder, $"{first?.Type}, the same again: {first is not null && first == identity.SingnInUser}");
    }

    /// <summary>Deletes the player's settings, which can be done once in each run. The device's settings stay.</summary>
    private static void OpenForgottenPlayer(Node holder)
    {
        const string Key = "GALLERY";
        // Puts the same key into three groups, so that the text shows which of them lost it. The
        // system value is printed itself and should still be 0.5.
        foreach (var group in (Prefs.Type[])[Prefs.Type.Player, Prefs.Type.Server, Prefs.Type.System])
            Prefs.SetFloat(group, Key, 0.5f);
        App.ClearPlayerPrefs();
        AddReadout(holder, Utils.Format("Player: {0}, server: {1}, system: {2}", Prefs.HasKey(Prefs.Type.Player, Key), Prefs.HasKey(Prefs.Type.Server, Key), Prefs.GetFloat(Prefs.Type.System, Key)));
    }

    private static void OpenPushMessage(Node holder)
    {
        // The permission is a setting of the whole application, so it is put back after both
        // attempts.
        var wasAllowed = App.IsAllowNotification;
        AddReadout(holder, $"Allowed: {Arrives(true)}, not allowed: {Arrives(false)}");
        App.AllowNotification(wasAllowed);

        static bool Arrives(bool allow)
        {
            // Must come before Deliver, whose result tells whether the message got through under
            // this permission.
            App.AllowNotification(allow);
            return FirebaseManager.Instance!.Messaging.Deliver(new(FirebaseManager.DEFAULT_TOPIC, "Harbour", "Energy is full"));
        }
    }
}
