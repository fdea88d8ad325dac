using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>A row of a <see cref="SelectUnitListPanel"/>.</summary>
public sealed class SelectUnitListElement : Component
{
    public delegate void IsSelectDelegate(Character character);

    public delegate bool IsCheckSelectDelegate(Character character);

    private CharInstanceInfo[] m_characterInfoArray = [];
    private IsSelectDelegate? m_onSelectCallback;

    public void SetData(Character[] characters, IsSelectDelegate onSelectCallback, IsCheckSelectDelegate selectCheckCallback)
    {
        m_onSelectCallback = onSelectCallback;
        foreach (var (at, card) in m_characterInfoArray.Index())
        {
            card.Node.SetActive(at < characters.Length);
            if (at >= characters.Length)
                continue;
            card.SetCharacter(characters[at]);
            card.SetSelected(selectCheckCallback(characters[at]));
        }
    }

    public void OnSelected()
    {
        if (Button.Current?.Node.Get<CharInstanceInfo>()?.Instance is { } character)
            m_onSelectCallback?.Invoke(character);
    }
}
