namespace Movra.Game;

/// <summary>
/// The emojis that players can attach to their marches. A march's first emoji is free; changing it costs diamonds.
/// </summary>
internal static class MarchEmoji
{
    private static JsonTree Table => ConfigManager.GetConfig("expression") ?? JsonTree.Empty;

    public static string? SpriteOf(string id) => id != "" && Table.ContainsKey(id) ? Table.GetString(id) : null;

    public static void FillPicker(XList list, Action<string> onChosen) => list.Fill(Table.Keys, (cell, id) =>
    {
        cell.Name = id;
        cell.GetComponent<Button>().SetButtonSpriteName(Table.GetString(id));
        cell.GetComponent<Button>().SetListener(() => onChosen(id));
    });

    /// <param name="currentId">The march's current emoji; empty if it has none.</param>
    public static void Change(string marchId, string currentId, string newId, StdCallbackFunc onDone)
    {
        var player = GlobalManager.main_actor!;
        var price = ConfigManager.Table("kelda_rule").GetInt("change_expression", 100);
        if (currentId == newId)
            onDone();
        else if (currentId == "")
            Set();
        else
            UIBuyItemMessageBox.Show(
                "D", price, string.Format(CultureInfo.InvariantCulture, Localization.Get("change_emj"), price),
                _ => player.Need<ZubShopController>().UseDiamond(
                    price, Set, null, ZubShopController.EUseDiamondTipFlag.NONE, true, true));

        void Set()
        {
            player.GetWorldController().RequestSetMarchEmoji(marchId, newId);
            onDone();
        }
    }
}
