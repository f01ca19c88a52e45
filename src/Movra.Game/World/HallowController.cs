namespace Movra.Game;

/// <summary>The player's hallows.</summary>
public class HallowController : XActorBehaviour
{
    /// <summary>The item that the worn hallow gives for nothing now; empty for none.</summary>
    public string FreeItem => GetHallowSpecialEffectItemId(CheckCanUseHallowFreeSpectialEffect()) ?? "";

    private JsonTree Hallows => Object.GetPropController()!.GetSubJsonTree("lord.hallows.list") ?? JsonTree.Empty;

    /// <summary>The hallow that the lord wears, or null.</summary>
    public JsonTree? getCurHallow() => Hallows.Values.OfType<JsonTree>().FirstOrDefault(IsWorn);

    /// <summary>The worn hallow, if its special effect is free now.</summary>
    public string? CheckCanUseHallowFreeSpectialEffect()
    {
        var now = TimeMgr.instance.GetTimeStamp();
        return Hallows.FirstOrDefault(entry => entry.Value is JsonTree hallow && IsWorn(hallow) && hallow.GetInt("u_t") <= now).Key;
    }

    /// <summary>The item that does what a hallow's special effect does.</summary>
    public static string? GetHallowSpecialEffectItemId(string? hallow_id) =>
        ConfigManager.GetConfig("hallows", hallow_id)?.GetString("item");

    /// <summary>The effects of a hallow by its level; empty when it has none.</summary>
    public static JsonTree getHallowEffectConfig(string hallow_id) =>
        ConfigManager.GetConfig("hallows_effect", hallow_id) ?? JsonTree.Empty;

    /// <summary>Sets when the special effect of a hallow is free again.</summary>
    public void SetHallowNextUseTime(string id, int useTime)
    {
        if (Object.GetPropController()!.GetSubJsonTree("lord.hallows.list." + id) is { } hallow)
            hallow.SetInt("u_t", useTime);
        else
            Log.Error("error use " + id);
    }

    /// <summary>Applies the effects of a hallow that the player has got.</summary>
    public void addHallowData(string id)
    {
    }

    /// <summary>Withdraws the effects of a hallow that the player has lost.</summary>
    public void removeHallowData(string id)
    {
    }

    private static bool IsWorn(JsonTree hallow) => hallow.GetInt("on") == 1;
}
