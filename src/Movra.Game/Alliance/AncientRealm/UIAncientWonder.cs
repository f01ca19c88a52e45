namespace Movra.Game;

/// <summary>A wonder's short panel, without its rewards.</summary>
public class UIAncientWonder : WonderPanel
{
    public static void Show(JsonTree? cell)
    {
        if (cell is not null)
            MapPanels.ShowAt("AncientWonderUI", cell);
    }
}
