namespace Movra.Game;

/// <summary>Base of the screens of troops and defence.</summary>
public abstract class TroopScreen : PlayerScreen
{
    /// <summary>What the screen's building can do at its level.</summary>
    protected JsonTree BuildingEffect => TroopRules.Effect(Building.GetString("build_id"), Building.GetInt("build_lv"));

    /// <summary>What the wall can do by now: its upgrade may end while a screen is open.</summary>
    protected static JsonTree Wall => TroopRules.Effect(EnumBuildName.Door, City.GetBuildLv(EnumBuildName.Door));

    /// <summary>
    /// Offers speed-up items of a type, and general ones; <paramref name="use"/> hears the item and how many.
    /// </summary>
    protected static void OfferSpeedUp(enItemType type, int end, int total, string work, Action<string, int> use,
        bool general = true) =>
            UIUseSpeedItem.Show(
                (int)type, end, total, work, choice => use(choice.GetString("itemId"), choice.GetInt("use_num")),
                false, general);
}
