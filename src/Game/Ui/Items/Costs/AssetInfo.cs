/*
 * Fills one cell with an owned asset or a table row. Both SetAsset overloads choose a setter by
 * the runtime type; owned items and units pass on their table row, owned decals are looked up by
 * id, and money and tickets are shown directly. The setters write the picture, amount and grade,
 * and the TipMessage that OnTip shows. Only the overload for owned assets stores the asset and the
 * callback, which IsChecked and UpdateSelection use later.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>A cell that shows anything a player can own: icon, name, amount, grade. Fields that the template does not set are not shown.</summary>
public class AssetInfo : Component
{
    public delegate bool delegateSelectionCheck(Asset asset);

    /// <summary>
    /// The comparison is strict: grade 3 has no effect, grade 4 has one.
    /// </summary>
    private const float RareGrade = 3;

    private Sprite? m_iconSprite;
    private Label? m_nameLabel, m_countLabel, m_gradeLabel, m_commentLabel;
    private OVUIGrade? m_grade;
    private Sprite? m_partialMark;
    protected Node? m_selectedMark;

    /// <summary>The effect behind the picture, for things above <see cref="RareGrade"/>.</summary>
    private Node? m_effectObject;

    /// <summary>Shines behind a reward that has just been won.</summary>
    private Node? m_highlight;

    /// <summary>What a touch tells of the thing. Its first line, the name, also shows while the mouse rests on the card.</summary>
    private string TipMessage
    {
        get;
        set
        {
            // The initial empty text goes straight to the field without running this setter. Split
            // returns at least one part, so index 0 exists for an empty text too.
            field = value;
            Get<Hint>()?.Text = value.Split('\n')[0];
        }
    } = "";

    private Asset? m_asset;
    private delegateSelectionCheck? m_selectionCheckCallback;

    public void SetAsset(Asset? asset, uint count, delegateSelectionCheck? selectionCheckCallback)
    {
        m_asset = asset;
        m_selectionCheckCallback = selectionCheckCallback;
        // Cleared first, because null or a kind that the switch does not list sets no tip, and the
        // previous thing's text would remain.
        TipMessage = "";
        m_nameLabel.Print(asset?.Name);
        switch (asset)
        {
            case Instance.Item item:
                SetItem(item, count);
                break;
            case Instance.Character unit:
                SetCharacter(unit, count);
                break;
            // Money and tickets bring their own amount and decals count as 1, so the count
            // argument is not used from here on.
            case Money money:
                SetMoney(money);
                break;
            case Ticket ticket:
                SetTicket(ticket);
                break;
            case Instance.Decal decal:
                SetDecal(decal);
                break;
        }
        UpdateSelection();
    }

    /// <summary>
    /// Leaves the stored asset, its callback and the selection mark as they are. Null or a row of
    /// another type changes nothing.
    /// </summary>
    public void SetAsset(Row? asset, uint count)
    {
        if (asset is Data.Item item)
            SetItem(item, count);
        else if (asset is Data.Character unit)
            SetCharacter(unit, count);
        else if (asset is Data.Decal decal)
            SetDecal(decal, count);
    }

    public void SetItem(Instance.Item item, uint count) => SetItem(item.Reference, count);

    public void SetItem(Data.Item? item, uint count)
    {
        // An owned item whose table row is missing ends here too, and the cell keeps what it
        // showed.
        if (item is null)
            return;
        IconTable.SetIconToUISprite(m_iconSprite, item);
        UpdateCount(count, false);
        m_commentLabel.PrintOrHide(item.Desc);
        SetGrade(item.Grade);
        // Of the items, only promotion materials with a vocation get the mark; the vocation
        // completes the sprite name.
        var hasMark = item.Category == "PROMOTE" && item.Vocation.Length > 0;
        m_partialMark.Reveal(hasMark);
        if (hasMark && m_partialMark.Alive())
            m_partialMark.Name = "MARK_" + item.Vocation;
        // For a technique item the tip gives the technique's name and leaves out the item's
        // description. If the table has no such technique, the tip falls back to the item's own
        // name and description. The name label shows the item's name either way.
        var technique = item.Category == "TECHNIQUE" ? TechniqueTable.Instance.Find(item.Technique) : null;
        var name = technique?.Name ?? item.Name;
        TipMessage = Prompt.Graded(item.Grade, name);
        if (technique is null && !string.IsNullOrEmpty(item.Desc))
            TipMessage += "\n[C8C8C8FF]" + item.Desc;
        m_effectObject.Reveal(item.Grade > RareGrade);
        m_nameLabel.Print(item.Name);
    }

    public void SetCharacter(Instance.Character unit, uint count) => SetCharacter(unit.Reference, count);

    public void SetCharacter(Data.Character? unit, uint count)
    {
        if (unit is null)
            return;
        IconTable.SetIconToUISprite(m_iconSprite, unit);
        UpdateCount(count, false);
        // Removes the description that an item shown earlier in this cell may have left.
        m_commentLabel.PrintOrHide(null);
        SetGrade(unit.Grade);
        m_partialMark.Reveal(false);
        m_effectObject.Reveal(unit.Grade > RareGrade);
        m_nameLabel.Print(unit.Name);
        TipMessage = Prompt.Graded(unit.Grade, unit.Name);
    }

    public void SetMoney(Money money)
    {
        ShowPlain("COMMON", money.Type);
        // The name label is not written here; SetAsset has printed it before the switch.
        UpdateCount(money.Value, true);
        TipMessage = Counted(money.Name, money.Value);
    }

    public void SetTicket(Ticket ticket) => SetTicket(ticket.TicketType, ticket.Value);

    public void SetTicket(ETICKET_TYPE ticketType, uint count)
    {
        var name = TextTable.Localization(ticketType.ToString());
        // The energy ticket borrows the icon of the energy points; other tickets use an icon named
        // like their enum member, which is also the key of their name text.
        ShowPlain("COMMON", ticketType == ETICKET_TYPE.ENERGY_TICKET ? "ENERGY_POINTS" : ticketType.ToString());
        UpdateCount(count, false);
        m_nameLabel.Print(name);
        TipMessage = Counted(name, count);
    }

    /// <summary>The count is always 1, because a player owns each decal only once.</summary>
    public void SetDecal(Instance.Decal decal) => SetDecal(DecalTable.Instance.Find(decal.Id), 1);

    public void SetDecal(Data.Decal? decal, uint count)
    {
        if (decal is null)
            return;
        // Comes first, because it clears grade, mark, effect and description, which a decal does
        // not have.
        ShowPlain("DECAL", decal.Icon);
        m_nameLabel.Print(decal.Name);
        TipMessage = decal.Name;
        UpdateCount(count, false);
    }

    public void SetIcon(string category, string name) => IconTable.SetIconToUISprite(m_iconSprite, category, name);

    /// <summary>
    /// A count of 0 hides the label. 1500 shows as 1,500 for an asset, and otherwise as x1,500 with
    /// the x in a colour of its own.
    /// </summary>
    public void UpdateCount(uint count, bool isAsset) =>
        m_countLabel.PrintOrHide(count == 0 ? null : Utils.Format(isAsset ? "{0:n0}" : "[C3C3C3]x[FFFFFF]{0:n0}", count));

    public void ActiveEffect() => m_highlight.Reveal(true);

    public void InActiveEffect() => m_highlight.Reveal(false);

    public virtual void OnTip()
    {
        if (TipMessage.Length > 0)
            Prompt.Tip(TipMessage);
    }

    /// <summary>
    /// False without a stored asset or a callback; the answer is asked anew on each call, not kept.
    /// </summary>
    public virtual bool IsChecked() => m_asset is not null && m_selectionCheckCallback?.Invoke(m_asset) == true;

    /// <summary>Shows or hides the selection mark. Returns false when the card has no mark or no callback that decides it.</summary>
    public virtual bool UpdateSelection()
    {
        if (!m_selectedMark.Alive() || m_selectionCheckCallback is null)
            return false;
        m_selectedMark.SetActive(IsChecked());
        return true;
    }

    public virtual void UpdateData() { }

    /// <summary>
    /// Keeps the effect from showing on a cell that has not been given anything yet.
    /// </summary>
    protected override void OnCreate() => m_effectObject.Reveal(false);

    protected override void OnStart() => UpdateData();

    /// <summary>Shows the icon of a thing without grade and description.</summary>
    protected void ShowPlain(string category, string icon)
    {
        SetIcon(category, icon);
        // Grade 0 hides the grade label.
        SetGrade(0);
        m_partialMark.Reveal(false);
        m_effectObject.Reveal(false);
        m_commentLabel.PrintOrHide(null);
    }

    /// <summary>Shows a thing that has only a name and a description.</summary>
    protected void ShowText(string name, string? comment)
    {
        m_nameLabel.Print(name);
        m_commentLabel.PrintOrHide(comment);
        // The name stays alone on the first line, because the TipMessage setter cuts the hint at
        // the first line break.
        TipMessage = string.IsNullOrEmpty(comment) ? name : $"{name}\n[C8C8C8FF]{comment}";
    }

    /// <summary>
    /// A count of 3 adds " x3" to the name; 0 leaves the name alone.
    /// </summary>
    private static string Counted(string name, uint count) => count > 0 ? Utils.Format("{0} x{1:n0}", name, count) : name;

    private void SetGrade(uint grade)
    {
        m_gradeLabel.Reveal(grade > 0);
        m_gradeLabel.Print(Utils.Format("{0}", grade));
        // Grade 0 is passed on as well, so that the display does not keep the grade of the thing
        // shown before.
        m_grade.OrNull()?.SetGrade(grade);
    }
}
