/*
 * Holds the consumable record and the components that draw it: a list with a fixed set of rows,
 * the single row, and a currency amount. SetData stores a list and UpdateData deals its entries
 * out to the rows in order. A row keeps its consumable, so it can redraw itself and OnSelected can
 * find what was pressed. List and rows also redraw on bus messages, from the objects they already
 * hold.
 */
using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>Something that is used up: its kind, its picture, how many.</summary>
public sealed class OVConsumable
{
    public string m_type = "", m_icon = "", m_category = "", m_consumableType = "";
    public uint m_grade, m_count = 1;

    public static string Name(string type) => "";

    public static string Comment(OVConsumable consumable) => "";

    public static string Type(OVConsumable consumable) => "";

    public static OVConsumable Build(string type, uint count) => new();

    public static OVConsumable Build(string type, string name, string icon, uint count, uint max, uint grade) => new();
}

/// <summary>A few rows that show a list of them.</summary>
public sealed class OVUIConsumableElement : Component
{
    public sealed class ItemData
    {
        public Action<OVConsumable>? m_selectCallback;

        public List<OVConsumable> ItemList { get; } = [];

        public void Add(OVConsumable item) => ItemList.Add(item);
    }

    /// <summary>
    /// Its length limits what can be seen: with 4 rows, a list of 6 shows its first 4 items, and a
    /// list of 2 hides the last two rows.
    /// </summary>
    private OVUIConsumableInfo[] m_itemInfoArray = [];
    private ItemData? m_itemData;

    public void SetData(ItemData data)
    {
        m_itemData = data;
        UpdateData();
    }

    public void UpdateData()
    {
        // The bus can call this before SetData has run, when there is nothing to show yet.
        if (m_itemData is not { } data)
            return;
        for (var i = 0; i < m_itemInfoArray.Length; i++)
        {
            m_itemInfoArray[i].Node.SetActive(i < data.ItemList.Count);
            if (i < data.ItemList.Count)
                m_itemInfoArray[i].SetInfo(data.ItemList[i]);
        }
    }

    public void OnSelected(Node row)
    {
        // A row that was never filled, or data without a callback, makes the press do nothing.
        if (row.Get<OVUIConsumableInfo>()?.Consumable is { } consumable)
            m_itemData?.m_selectCallback?.Invoke(consumable);
    }

    protected override void OnCreate()
    {
        Bus.Listen(Message.OV_MESSAGE_UPDATE_LOCALPLAYER_EQUIPMENTS, UpdateData);
        for (var i = 0; i < m_itemInfoArray.Length; i++)
        {
            m_itemInfoArray[i].Index = i;
            // Rows stay hidden until UpdateData has an item for them.
            m_itemInfoArray[i].Node.SetActive(false);
        }
    }

    /// <summary>
    /// Ends the subscription made in OnCreate, so the bus does not go on calling a destroyed list.
    /// </summary>
    protected override void OnDestroy() => Bus.Unlisten(Message.OV_MESSAGE_UPDATE_LOCALPLAYER_EQUIPMENTS, UpdateData);
}

/// <summary>One row of it.</summary>
public sealed class OVUIConsumableInfo : Component
{
    private Sprite? m_iconSprite;
    private Label? m_labelName, m_labelComment, m_labelGrade, m_labelCount;
    private OVUIGrade? m_gradeDisplayer;
    private bool m_autoSyncCount = true;

    /// <summary>
    /// Null until SetInfo. It is the caller's own object, so a change to its m_count shows at the
    /// next UpdateStatus.
    /// </summary>
    public OVConsumable? Consumable { get; private set; }
    public int Index { get; set; } = -1;

    public void SetInfo(OVConsumable consumable)
    {
        Consumable = consumable;
        UpdateStatus();
    }

    public void UpdateStatus()
    {
        if (Consumable is not { } consumable)
            return;
        Write(m_labelName, OVConsumable.Name(consumable.m_type));
        Write(m_labelComment, OVConsumable.Comment(consumable));
        Write(m_labelGrade, Utils.Format("★{0}", consumable.m_grade));
        Write(m_labelCount, Utils.Format("x{0:n0}", consumable.m_count));
        // Grade 0 counts as no grade: label and displayer are hidden, and SetGrade is not called.
        m_labelGrade.OrNull()?.Node.SetActive(consumable.m_grade != 0);
        m_gradeDisplayer.OrNull()?.Node.SetActive(consumable.m_grade != 0);
        if (consumable.m_grade != 0)
            m_gradeDisplayer.OrNull()?.SetGrade(consumable.m_grade);
        if (m_iconSprite.Alive())
            m_iconSprite.Name = consumable.m_icon;

        static void Write(Label? label, string text)
        {
            if (label.Alive())
                label.Text = text;
        }
    }

    public void UpdateCount() => UpdateStatus();

    protected override void OnStart()
    {
        if (m_autoSyncCount)
            Bus.Listen(Message.UPDATE_ASSETS, UpdateCount);
    }

    protected override void OnEnable()
    {
        // Catches up with changes made to the consumable while the row was disabled.
        if (m_autoSyncCount)
            UpdateStatus();
    }

    protected override void OnDestroy() => Bus.Unlisten(Message.UPDATE_ASSETS, UpdateCount);
}

/// <summary>An amount of a currency with its sign.</summary>
public sealed class OVUIAssetInfo : Component
{
    private Sprite? m_spriteIcon;
    private Label? m_labelValue;
    private OVUIDigit? m_digitValue;

    public void SetInfo(string assetType, object value)
    {
        if (m_spriteIcon.Alive())
        {
            m_spriteIcon.Atlas = Data.IconTable.GetAtlas("COMMON") ?? m_spriteIcon.Atlas;
            m_spriteIcon.Name = "sysicon_" + assetType;
        }
        // Null converts to 0, fractions are rounded, and a value outside the range of int throws
        // an OverflowException.
        var text = Utils.Format("{0:n0}", Convert.ToInt32(value, System.Globalization.CultureInfo.InvariantCulture));
        m_digitValue.OrNull()?.SetString(text);
        if (m_labelValue.Alive())
            m_labelValue.Text = text;
    }
}
