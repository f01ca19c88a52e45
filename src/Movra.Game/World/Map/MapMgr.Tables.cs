namespace Movra.Game;

// The sizes and colours of territories.
public sealed partial class MapMgr
{
    private readonly Dictionary<string, Color> ancient_honor_colour = [];
    private readonly Dictionary<string, Color> ancient_honor_colour1 = [];

    /// <summary>The radius of the land that a wonder or an alliance's building claims, in cells, by its id.</summary>
    public Dictionary<string, int> buildSize { get; } = [];

    /// <summary>The colour of a territory, by its alliance's flag.</summary>
    public Dictionary<string, Color> flagColor { get; } = [];

    public bool GetAncientHonorColour(string colorId, out Color colour, bool isMyUnion) =>
        (isMyUnion ? ancient_honor_colour1 : ancient_honor_colour).TryGetValue(colorId, out colour);

    private void InitData()
    {
        buildSize.Clear();
        flagColor.Clear();
        ancient_honor_colour.Clear();
        ancient_honor_colour1.Clear();
        foreach (var table in (string[])["kelda_wonder_coordinate", "ancient_wonder_coordinate", "union_build"])
            foreach (var (id, row) in ConfigManager.GetConfig(table).Rows())
                buildSize.TryAdd(id, row.GetInt("size"));
        var flags = ConfigManager.GetConfig("union", "Flag_colour") ?? JsonTree.Empty;
        foreach (var flag in flags.Keys)
            flagColor[flag] = XColorTable.BBCodeToColor(flags.GetString(flag));
        foreach (var (id, row) in ConfigManager.GetConfig("ancient_honor_colour").Rows())
        {
            ancient_honor_colour[id] = XColorTable.BBCodeToColor(row.GetString("colour"));
            ancient_honor_colour1[id] = XColorTable.BBCodeToColor(row.GetString("colour1"));
        }
    }
}
