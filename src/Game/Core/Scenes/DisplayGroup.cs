using System.Globalization;
using OVMod.Engine.Motion;
using OVMod.Engine.Rendering;
using OVMod.Template;

namespace OVMod;

/// <summary>
/// A scene's named 3D views, each with its objects, camera position, light and fog. A screen shows its view when it opens,
/// and the view before returns when it closes.
/// </summary>
public sealed class DisplayGroup : Singleton<DisplayGroup>
{
    /// <summary>A slot where a screen can attach an object.</summary>
    public sealed class AttachInfo
    {
        /// <summary>The layer that attached objects get; empty keeps their own.</summary>
        [Names("layer")]
        public string m_layer = "";
        public Node? m_transform;
    }

    public sealed class Group
    {
        public string m_name = "";

        /// <summary>Shows one machine close up, in front of a blurred background.</summary>
        public bool m_isPortrait;

        /// <summary>The object that the camera is attached to; null leaves it in its own place.</summary>
        public Node? m_cameraPosition;
        public Node? m_directionalLight;
        public Node[] m_objects = [];

        /// <summary>The slots. They are numbered in the order of their objects' names.</summary>
        public AttachInfo[]? m_attachInfo;
        public bool m_enableSkybox;
        public SkyView? m_skyboxMaterial;
        public ClipAnimation[]? m_animationArray;
        public float m_fov = 60;
        public float m_fogStart;

        /// <summary>0 switches the fog off.</summary>
        public float m_fogEnd = 100;
        public Camera? m_specifyCamera;

        public void Init()
        {
            Inactive();
            if (m_attachInfo is not null)
                Array.Sort(m_attachInfo, static (a, b) => string.Compare(a.m_transform?.Name, b.m_transform?.Name, CultureInfo.InvariantCulture, CompareOptions.None));
        }

        public void Active(Scene.Scene? scene)
        {
            Switch(true);
            scene?.EnableSkybox(m_enableSkybox, m_skyboxMaterial);
        }

        public void Inactive() => Switch(false);

        public Node? FindTransform(string name) => m_attachInfo is null ? null : Array.Find(m_attachInfo, info => info.m_transform?.Name == name)?.m_transform;

        /// <summary>Attaches an object to a slot and returns the slot's object, or null when there is no such slot.</summary>
        public Node? Attach(int slot, Node go)
        {
            if (m_attachInfo is null || slot < 0 || slot >= m_attachInfo.Length || m_attachInfo[slot].m_transform is not { } anchor)
                return null;
            go.Attach(anchor);
            if (m_attachInfo[slot].m_layer.Length > 0)
                go.SetLayer(Layers.Index(m_attachInfo[slot].m_layer));
            return go.Parent;
        }

        private void Switch(bool on)
        {
            foreach (var item in m_objects)
                if (item.Alive())
                    item.SetActive(on);
        }
    }

    private static Group? s_currentGroup;

    public Camera? m_mainCamera;
    public Node? m_directionalLight;
    public Group[] m_groupArray = [];
    [Names("view")]
    public string m_defaultGroup = "";
    public OVCameraAction? m_cameraController;
    public FogSettings? m_fog;

    private readonly Dictionary<string, Group> m_groupTable = new(StringComparer.Ordinal);
    private readonly List<Group> m_groupStack = [];
    private DepthOfField? m_dofController;
    private Scene.Scene? m_ownerScene;
    private Group? m_baseGroup, m_currentGroup;

    /// <summary>The view that is shown; null once its scene is gone.</summary>
    public static Group? Current => s_currentGroup;

    public void SetOwnerScene(Scene.Scene scene)
    {
        m_ownerScene = scene;
        m_baseGroup = Active(m_defaultGroup);
    }

    /// <summary>Shows a view, which may be the one already shown. Null for an unknown name.</summary>
    public Group? Active(string? name)
    {
        if (string.IsNullOrEmpty(name) || Find(name) is not { } group)
            return null;
        m_currentGroup?.Inactive();
        m_groupStack.Add(group);
        ApplyEnvironment(group);
        return group;
    }

    /// <summary>Returns to the view before, and in the end to the scene's own.</summary>
    public void Restore()
    {
        if (m_groupStack.Count == 0)
            return;
        if (m_currentGroup is not null)
        {
            foreach (var animation in m_currentGroup.m_animationArray ?? [])
                animation.Stop();
            m_currentGroup.Inactive();
        }
        m_groupStack.RemoveAt(m_groupStack.Count - 1);
        ApplyEnvironment(m_groupStack.Count > 0 ? m_groupStack[^1] : m_baseGroup);
    }

    public Group? Find(string name) => m_groupTable.GetValueOrDefault(name);

    /// <summary>Above 0, blurs what is far away, if the main camera has a <see cref="DepthOfField"/>.</summary>
    public void SetBlurIterations(int value)
    {
        if (m_dofController.Alive())
            m_dofController.Enabled = value > 0;
    }

    protected override void Initialize()
    {
        base.Initialize();
        m_dofController = m_mainCamera.OrNull()?.Get<DepthOfField>();
        foreach (var group in m_groupArray)
        {
            if (m_groupTable.TryAdd(group.m_name, group))
                group.Init();
            else
                Logger.Error("Already exist in table - " + group.m_name);
        }
    }

    protected override void OnDestroy()
    {
        if (s_currentGroup == m_currentGroup)
            s_currentGroup = null;
    }

    private void ApplyEnvironment(Group? group)
    {
        s_currentGroup = m_currentGroup = group;
        if (group is null)
            return;
        group.Active(m_ownerScene);
        SetBlurIterations(group.m_isPortrait ? 1 : 0);
        if (m_cameraController.Alive())
        {
            m_cameraController.SetFov(group.m_fov);
            if (group.m_cameraPosition.Alive())
                m_cameraController.Attach(group.m_cameraPosition);
            else
                m_cameraController.Reset();
        }
        if (group.m_directionalLight.Alive() && m_directionalLight.Alive())
            m_directionalLight.WorldRotation = group.m_directionalLight.WorldRotation;
        if (m_fog.Alive())
        {
            m_fog.Enabled = group.m_fogEnd > 0;
            (m_fog.Start, m_fog.End) = (group.m_fogStart, group.m_fogEnd);
        }
        foreach (var animation in group.m_animationArray ?? [])
        {
            animation.Stop();
            animation.Play();
        }
    }
}

/// <summary>Sits on a screen and shows its 3D view for as long as the screen is open.</summary>
public sealed class DisplayGroupActivator : Component
{
    [Names("view")]
    public string m_groupName = "";

    public void Active()
    {
        if (m_groupName.Length > 0)
            DisplayGroup.Instance?.Active(m_groupName);
    }

    /// <summary>Ends the view that was shown last, whichever it is.</summary>
    public void Inactive()
    {
        if (m_groupName.Length > 0)
            DisplayGroup.Instance?.Restore();
    }
}

/// <summary>Keeps an object through all scenes. Copies that come with a scene loaded again remove themselves.</summary>
[Order(Orders.Managers)]
public sealed class DontDestroyGroup : Component
{
    private static DontDestroyGroup? s_instance;

    protected override void OnCreate()
    {
        if (s_instance.Alive())
        {
            Node.DestroyNow();
            return;
        }
        s_instance = this;
        Node.Persist();
    }
}
