namespace Movra.Game;

/// <summary>
/// The lord's equipment sets, called suits. Each part of a suit is upgraded with items, and can have at most one star
/// more than the suit itself. When all parts have that extra star, the suit can be upgraded.
/// </summary>
public class SuitController : LordControllerBase
{
    /// <summary>Returns the rows of a suit's parts. A part's id is in the column "icon".</summary>
    public static JsonTree GetConfigCurrentSuitPartCfg(string suit_id)
    {
        var parts = new JsonTree();
        foreach (var (key, row) in ConfigManager.Table("lord_suit_part").SubTrees())
            if (row.GetString("suit_id") == suit_id)
                parts[key] = row;
        return parts;
    }

    /// <summary>Returns the number of a suit's stars as a Roman numeral, or an empty string for 0.</summary>
    public static string GetSubName(int star) => star switch
    {
        >= 1 and <= 5 => Localization.Get($"TroopsUp_num_{star}"),
        >= 6 and <= 9 => $"{(char)('Ⅵ' + star - 6)}",
        _ => "",
    };

    public static string GetNameWithStar(string nameKey, int star) =>
        $"{Localization.Get(nameKey)} {GetSubName(star)}".TrimEnd();

    /// <summary>Returns the items needed for a part's next star, or null if it has all stars.</summary>
    public static JsonTree? GetPartPrice(string part, int star) =>
        ConfigManager.Row("lord_suit_part_star", part).GetSubJsonTree($"{star + 1}")?.SubTree("need_item");

    /// <summary>Returns whether a part has all the stars that its suit's current stars allow.</summary>
    public static bool IsPartUpgraded(string part, int star, int suitStar) =>
        star > suitStar || GetPartPrice(part, star) is null;

    public void GetSuitActivatyProgress(XUIEventCallback cb) => Request("LordAction.PokedexView", null, reply =>
    {
        Store.UpdatePropertySet(new JsonTree { ["pokedex"] = reply.GetSubJsonTree("pokedex") });
        cb.Callback(reply);
    });

    public void UpgradeSuitPartStar(string part, UIEventCallback? cb) =>
        Request("LordAction.activePokedex", JsonTree.Create("part", part), cb);

    public void UpgradeSuitStar(string suit_id, UIEventCallback? cb) =>
        Request("LordAction.pokedexEnhance", JsonTree.Create("suit", suit_id), cb);

    public bool CanPay(JsonTree? price) => price is not null && HasItems(price);

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var path in (ReadOnlySpan<string>)["pokedex", BagPath])
            Store.SetPropertyChangeEventListenerNextFrameOnce(path, nameof(CheckSuitRed), this, _ => CheckSuitRed());
        CheckSuitRed();
    }

    private void CheckSuitRed()
    {
        foreach (var (_, row) in ConfigManager.Table("lord_suit_part").SubTrees())
        {
            var (suit, part) = (row.GetString("suit_id"), row.GetString("icon"));
            var star = Store.GetInt($"pokedex.{suit}.part.{part}");
            RedPoints.SetHandleState(
                $"lord.suit.{suit}.{part}",
                star <= Store.GetInt($"pokedex.{suit}.star") && CanPay(GetPartPrice(part, star)));
        }
    }
}
