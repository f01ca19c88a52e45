namespace Movra.Game;

/// <summary>What every screen asks of the table of items.</summary>
public static class ItemTable
{
    public static string ItemName(string id) => Localization.Get(ConfigManager.Row("item", id).GetString("name"));

    public static string ItemIcon(string id) => ConfigManager.Row("item", id).GetString("iconName");
}
