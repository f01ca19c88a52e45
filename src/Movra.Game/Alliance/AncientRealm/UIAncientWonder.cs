namespace Movra.Game;

/// <summary>A simpler map panel for a wonder, without the wonder's rewards.</summary>
public class UIAncientWonder : WonderPanel
{
    public static void Show(JsonTree? cell)
    {
        if (cell is not null)
            MapPanels.ShowAt("AncientWonderUI", cell);
    }
}
