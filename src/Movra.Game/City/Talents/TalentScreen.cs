namespace Movra.Game;

/// <summary>Base class of the screens about the lord's talents.</summary>
public abstract class TalentScreen : PlayerScreen
{
    protected static LordGeniusController Talents => Player.Need<LordGeniusController>();

    protected static JsonTree? LearntLevels => Store.GetSubJsonTree("genius");

    /// <summary>Returns the configuration rows of a talent, by level.</summary>
    protected static JsonTree GetLevelRows(string type, string id) =>
        ConfigManager.GetConfig("kelda_genius", $"{type}.{id}") ?? JsonTree.Empty;

    protected static IEnumerable<float> GetEffectValues(JsonTree? row) =>
        row?.GetSubJsonTree("buff_effect") is { } effects ? effects.GetKeys().Select(key => effects.GetFloat(key)) : [];
}
