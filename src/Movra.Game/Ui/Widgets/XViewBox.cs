namespace Movra.Game;

/// <summary>The common icon box.</summary>
public class XViewBox : XUIBehaviour
{
    /// <summary>Shows counts in the lower right corner.</summary>
    public bool m_showCount { get; set; }

    public void SetItem(string itemID, int count)
    {
        xWidget<Sprite>("Icon").SetSpriteName(ConfigManager.GetConfig("item", itemID)?.GetString("iconName"));
        if (m_showCount)
            xLabel("Lbl").SetInt(count);
    }
}
