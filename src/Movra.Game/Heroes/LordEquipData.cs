namespace Movra.Game;

/// <summary>A piece of the lord's equipment.</summary>
public static class LordEquipData
{
    private static readonly string[] s_gemSlots = ["1", "2", "3", "4"];

    /// <summary>What the gems of a piece add up to, by buff.</summary>
    /// <param name="GemData">The gems by their slots.</param>
    public static JsonTree GetGemEffect(JsonTree? GemData)
    {
        var sum = new JsonTree();
        foreach (var slot in s_gemSlots)
            sum.AddNumberic(ZubItemController.GetLordEquipProp(ConfigManager.GetConfig("kelda_gem", GemData?.GetString(slot))), true);
        return sum;
    }
}
