/*
 * Routes the slot query and both methods through NotBuilt, and declares no fields.
 */
namespace OVMod.UI;

/// <summary>A row of articles.</summary>
public partial class ArticleGridElement : Component
{
    public bool IsAvailableSlot => NotBuilt.Yet(false);

    public void Initialize() => NotBuilt.Yet();

    public void Add(Data.Article article) => NotBuilt.Yet();
}
