namespace Movra.Game;

/// <summary>The warehouse. Its menu also has an entry for the tavern.</summary>
public sealed class WareHouseItem : SceneItem
{
    protected override bool m_is_have_menu => true;

    protected override void UpdateMenuData() => AddTavernBtn();
}
