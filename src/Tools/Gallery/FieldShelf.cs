/*
 * Offers pieces that build small battlefield scenes from code, plus one dialog and two lessons.
 * GalleryPieces passes each action a fresh holder node, and what a piece hangs below it goes away
 * when the holder is destroyed. Arena pieces that need their own view get it from Eye, whose
 * camera is placed relative to the holder. The group camera also starts a fight in the arena's
 * field, which is not below the holder, and the lessons ignore the holder and load another scene.
 */
using OVMod.Cam;
using OVMod.Engine.Models;
using OVMod.Engine.Rendering;
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;
using OVMod.Entity;
using OVMod.Fx;
using OVMod.Helper;
using OVMod.Tools.Arena;
using OVMod.UI;

namespace OVMod.Tools.Gallery;

/// <summary>Gallery pieces of a battlefield: meshes, pads, cameras and lessons that no stage uses.</summary>
public sealed class FieldShelf : IGalleryShelf
{
    public IEnumerable<GalleryPiece> Pieces =>
    [
        new("flat-meshes", GalleryPlace.Screen, FlatMeshes),
        new("jumping-pad", GalleryPlace.Screen, _ => DialogManager.Open("DEV_JUMPING_PAD_DIALOG")),
        new("free-cameras", GalleryPlace.Arena, FreeCameras),
        new("group-camera", GalleryPlace.Arena, GroupCamera),
        new("anchored-camera", GalleryPlace.Arena, holder => holder.Add(new Anchored { m_camera = Eye(holder), m_targetObject = holder })),
        new("frame-cut", GalleryPlace.Arena, Cuts),
        new("silhouettes", GalleryPlace.Arena, Silhouettes),
        new("hidden-mark", GalleryPlace.Arena, HiddenMark),
        new("harmless-ship-shot", GalleryPlace.Arena, ShipShot),
        new("own-lesson", GalleryPlace.Lobby, _ => OpenLesson("own_lesson")),
        new("lesson-steps", GalleryPlace.Lobby, _ => OpenLesson("lesson_steps")),
    ];

    private static void FlatMeshes(Node holder)
    {
        // The ring and the disc are kept in variables because each is both a component of its node
        // and the target that its test component changes.
        var ring = new BuildCircleMesh { addCaps = true };
        var disc = new BuildFilledCircleMesh();
        Place("Ring", -240, ring, new TestProgress { circle = ring, prog = 90 });
        Place("Disc", 0, disc, new TestFilled { circle = disc });
        Place("Corner", 190, new Triangle { m_vertices = [new(0, 50, 0), new(100, 50, 0), new(0, -50, 0)], m_colors = [new(1, 0, 0), new(0, 1, 0), new(0, 0, 1)] });

        void Place(string name, float x, params Component[] components)
        {
            // The holder of a screen piece is on the UI layer, and passing its layer on puts the
            // meshes there as well.
            var node = new Node(name, holder, holder.Layer) { Position = new Vector3(x, 0, 0) };
            Array.ForEach(components, component => node.Add(component));
        }
    }

    /// <summary>Three free cameras, each with its own part of the picture.</summary>
    private static void FreeCameras(Node holder)
    {
        // There are four looks, and each gets a camera of its own. The last one, OVLook, is given
        // no settings and is moved by the tween below.
        Component[] looks = [new FlyThroughCamera { m_moveSpeed = 0.2f }, new OVMouseLook { m_sensitivityX = 2, m_sensitivityY = 2 }, new OVMobileLook { m_sensitivity = 30 }, new OVLook()];
        for (var i = 0; i < looks.Length; i++)
        {
            var eye = Eye(holder);
            // Gives each camera a quarter of the picture. The remainder picks the column and the
            // integer division the row: i = 1 starts at (0.5, 0), i = 2 at (0, 0.5) and i = 3 at
            // (0.5, 0.5).
            eye.Area = new Vector4(i % 2 * 0.5f, i / 2 * 0.5f, 0.5f, 0.5f);
            eye.Node.Add(looks[i]);
        }
        // Has to follow the loop, since a look has its node only after it was added to one.
        Tween.MoveBy(looks[^1].Node, new Vector3(4, 0, 4), 4, "linear");
    }

    private static void GroupCamera(Node holder)
    {
        // Only an arena has this field, so the piece must not be offered for another place.
        var field = Loop.FindFirst<ArenaField>()!;
        // The fixed seed is meant to give the same teams each time, so that the camera can be
        // compared between runs.
        var (friends, foes) = ArenaFights.Draw(seed: 1);
        field.Begin(friends, foes);
        var pivot = new Follower { m_usingSmoothing = true, m_rotationSpeed = 0 };
        // The pivot needs a node before Watch is built, because pivot.Node is the target there.
        // The units are read from the field after Begin, which receives the drawn teams.
        new Node("Pivot", holder).Add(pivot);
        foreach (var unit in field.Friends.Concat(field.Foes))
            pivot.Add(unit);
        holder.Add(new Watch
        {
            m_camera = Eye(holder),
            m_targetObject = pivot.Node,
            m_groupPivot = pivot,
            m_groupDistance = 5,
            m_groupPositionOffset = new Vector3(0, 4, 0),
            m_positionOffset = new Vector3(0, 3, 0),
            m_movingSpeed = 5,
        });
    }

    /// <summary>Two camera anchors in front of the field. The camera changes to the second one after two seconds.</summary>
    private static void Cuts(Node holder)
    {
        Node[] anchors = [new("Front", holder) { Position = new(0, 3, -8) }, new("Side", holder) { Position = new(8, 3, 0) }];
        Array.ForEach(anchors, anchor => anchor.Add(new LookAt { Target = holder }));
        var cut = new FrameCut { m_anchorArray = anchors };
        holder.Add(cut);
        // The camera node is handed over before the delayed cut is set up. Index 1 is the second
        // entry of anchors, "Side".
        cut.Init(Eye(holder).Node);
        cut.Delay(2, () => cut.SetCamera(1));
    }

    /// <summary>High above the field: a unit behind crates, one in the open, and one behind another. What is hidden of them is green.</summary>
    private static void Silhouettes(Node holder)
    {
        // The children are placed relative to the holder, so the eye ends up at height 62, well
        // away from the arena's own floor and units.
        holder.Position = new Vector3(0, 60, 0);
        Eye(holder);
        // The crates lie on the line from the eye to the left unit: from (0, -7) to (-3, 0), that
        // line passes x = -2.4 at z = -1.5, close to the crates at -2.2.
        new Node("Crates", holder) { Position = new Vector3(-2.2f, 0, -1.5f) }.Add(new ModelView { Model = ModelAssets.Find("field-crates") });
        foreach (var x in (float[])[-3, 0, 2.5f])
            Place(x, 0).Node.Add(new Marked());
        // This unit stands nearer to the eye than the marked one at x = 2.5 and covers part of it.
        // It gets no Marked, so it is only an obstacle.
        Place(2.4f, -1.5f);

        Actor Place(float x, float z) => ArenaRoster.Spawn(ArenaRoster.All(1, 1)[0], true, new Vector3(x, 0, z), Quaternion.Identity, holder)!;
    }

    /// <summary>High above the field: the marks of two blows, one of them behind a boulder.</summary>
    private static void HiddenMark(Node holder)
    {
        holder.Position = new Vector3(0, 60, 0);
        Eye(holder);
        // Seen from the eye, the line to the right mark at x = 2.7 passes x = 2.1 at z = -1.6,
        // which is where the boulder stands. The left mark stays in the open.
        new Node("Boulder", holder) { Position = new Vector3(2.1f, 0, -1.6f) }.Add(new ModelView { Model = ModelAssets.Find("field-boulder") });
        foreach (var x in (float[])[-2.7f, 2.7f])
        {
            var floor = new Node("Floor", holder) { Position = new Vector3(x, 0, 0) };
            floor.Add(new ModelView { Model = ModelAssets.Find("field-lift") });
            // The mark is a child of its floor and lies 0.12 above the floor's origin, so it
            // follows if the floor is moved.
            new Node("Mark", floor) { Position = new Vector3(0, 0.12f, 0) }.Add(new DangerView { Size = 0.8f, Seconds = 60 });
        }
    }

    /// <summary>Marks a unit as long as it is enabled.</summary>
    public sealed class Marked : Component
    {
        /// <summary>
        /// Asks for the silhouette anew on every update, so nothing has to be undone when the
        /// component is switched off. The node must carry an Actor.
        /// </summary>
        protected override void OnUpdate() => Silhouette.Show(Get<Actor>()!, new Color(0, 1, 0));
    }

    /// <summary>A shot that flies down towards the floor and hits a force field on its way.</summary>
    private static void ShipShot(Node holder)
    {
        var field = new Node("Field", holder) { Position = new Vector3(-1.5f, 1.5f, 0) };
        field.Add(new BoxCollider());
        field.Add(new ForceField { m_hitPrefab = Assets.Load<NodeTemplate>(new AssetName("effects", "hit-shield")) });
        var shot = new BattleshipProjectile { m_velocity = 4, m_life = 5, m_impactVfxPrefab = Assets.Load<NodeTemplate>(new AssetName("effects", "explosion")) };
        // The start lies 1.5 to the left of the field and 1.5 above it. The angles given to
        // Activate tilt the shot 45 degrees down and turn it to the right, so its path meets the
        // field's centre after about 2.1 units.
        var node = new Node("Shot", holder) { Position = new Vector3(-3, 3, 0) };
        node.Add(new SpriteView { Size = 0.4f, Colour = new Color(3, 1.5f, 0.5f) });
        node.Add(shot);
        shot.Activate(holder, Angles.FromEuler(45, 90, 0));
    }

    /// <summary>Creates a camera that is drawn over the arena's own picture.</summary>
    private static Camera Eye(Node holder)
    {
        var eye = new Camera { Order = 1 };
        new Node("PieceEye", holder) { Position = new Vector3(0, 2, -7) }.Add(eye);
        return eye;
    }

    /// <summary>
    /// The team is prepared and the scene registered before Load, which is given only the scene's
    /// name.
    /// </summary>
    private static void OpenLesson(string scene)
    {
        PlayerManager.LocalPlayer!.TeamTable!.Prepare(null);
        Boot.RegisterScene("program/scenes", scene);
        Scenes.Load(scene);
    }
}
