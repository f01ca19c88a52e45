namespace Movra.Game;

/// <summary>Base class of the screens about troops and defence.</summary>
public abstract class TroopScreen : PlayerScreen
{
    /// <summary>The effects of the screen's building at its current level.</summary>
    protected JsonTree BuildingEffect =>
        TroopTable.GetBuildingEffect(Building.GetString("build_id"), Building.GetInt("build_lv"));

    /// <summary>
    /// The effects of the wall at its current level. They are always looked up again, because an upgrade may end while
    /// a screen is open.
    /// </summary>
    protected static JsonTree WallEffect =>
        TroopTable.GetBuildingEffect(EnumBuildName.Door, City.GetBuildLv(EnumBuildName.Door));

    /// <summary>
    /// Shows speed-up items of a type, and also general ones unless <paramref name="includesGeneral"/> is false.
    /// <paramref name="useItem"/> is called with the chosen item and the number to use.
    /// </summary>
    protected static void OfferSpeedUp(enItemType type, int endTime, int totalSeconds, string workName,
        Action<string, int> useItem, bool includesGeneral = true) =>
            UIUseSpeedItem.Show(
                (int)type, endTime, totalSeconds, workName, choice =>
                    useItem(choice.GetString("itemId"), choice.GetInt("use_num")),
                false, includesGeneral);
}
