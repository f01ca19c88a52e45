namespace Movra.Game;

/// <summary>Announces that the ancient realm will open soon.</summary>
public class UIAncientHerald : EventScreen
{
    public static void Show() => UIMgr.instance.ShowUI("AncientHeraldUI", JsonTree.Empty);
}
