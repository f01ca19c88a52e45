namespace Movra.Game;

/// <summary>Looks up the names and icons of items.</summary>
public static class ItemTable
{
    public static string ItemName(string id) => Localization.Get(ConfigManager.Row("item", id).GetString("name"));

    public static string ItemIcon(string id) => ConfigManager.Row("item", id).GetString("iconName");
}
