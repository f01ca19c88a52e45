namespace Movra.Game;

/// <summary>
/// A map panel that shows the holder of a wonder and the available actions, but not the wonder's rewards.
/// </summary>
public class UIAncientWonder : WonderPanel
{
    public static void Show(JsonTree? cell)
    {
        if (cell is not null)
            MapPanels.ShowAt("AncientWonderUI", cell);
    }
}
