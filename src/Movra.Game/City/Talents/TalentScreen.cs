namespace Movra.Game;

/// <summary>Base of the screens of the lord's talents.</summary>
public abstract class TalentScreen : PlayerScreen
{
    protected static LordGeniusController Talents => Player.Need<LordGeniusController>();

    protected static JsonTree? Levels => Store.GetSubJsonTree("genius");

    /// <summary>A talent's rows by level.</summary>
    protected static JsonTree RowsOf(string type, string id) =>
        ConfigManager.GetConfig("kelda_genius", $"{type}.{id}") ?? JsonTree.Empty;

    protected static IEnumerable<float> Effects(JsonTree? row) =>
        row?.GetSubJsonTree("buff_effect") is { } effects ? effects.GetKeys().Select(key => effects.GetFloat(key)) : [];
}
