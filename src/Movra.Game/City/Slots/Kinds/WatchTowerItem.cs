namespace Movra.Game;

/// <summary>The watchtower.</summary>
public sealed class WatchTowerItem : SceneItem
{
    protected override bool m_is_have_menu => true;

    protected override void UpdateMenuData() => AddWatchtowerBtn();
}
