namespace Movra.Game;

/// <summary>Announces the coming start of the ancient realm.</summary>
public class UIAncientHerald : EventScreen
{
    public static void Show() => UIMgr.instance.ShowUI("AncientHeraldUI", JsonTree.Empty);
}
