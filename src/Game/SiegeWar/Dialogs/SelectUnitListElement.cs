using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>A row of such a list.</summary>
public sealed class SelectUnitListElement : Component
{
    private CharInstanceInfo[] m_characterInfoArray = [];
    private Action<Character>? m_onSelectCallback;

    public void SetData(Character[] characters, Action<Character> onSelectCallback, Func<Character, bool> selectCheckCallback)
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
