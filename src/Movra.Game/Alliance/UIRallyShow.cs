namespace Movra.Game;

/// <summary>One rally of the alliance.</summary>
public static class UIRallyShow
{
    public static void Show(string massId) => UIMgr.instance.ShowUI("RallyShowUI", JsonTree.Create("massId", massId));
}
