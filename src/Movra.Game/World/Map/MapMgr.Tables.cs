namespace Movra.Game;

// The sizes and colours of territories.
public sealed partial class MapMgr
{
    private readonly Dictionary<string, Color> m_honourColours = [];
    private readonly Dictionary<string, Color> m_ownHonourColours = [];

    /// <summary>The radius of the land that a wonder or an alliance's building claims, in cells, by its id.</summary>
    public Dictionary<string, int> buildSize { get; } = [];

    /// <summary>The colour of a territory, by its alliance's flag.</summary>
    public Dictionary<string, Color> flagColor { get; } = [];

    /// <summary>Finds the colour of an alliance's land in the ancient realm. Returns false if there is none.</summary>
    public bool GetAncientHonorColour(string colorId, out Color colour, bool isMyUnion) =>
        (isMyUnion ? m_ownHonourColours : m_honourColours).TryGetValue(colorId, out colour);

    private void InitData()
    {
        buildSize.Clear();
        flagColor.Clear();
        m_honourColours.Clear();
        m_ownHonourColours.Clear();
        foreach (var table in (string[])["kelda_wonder_coordinate", "ancient_wonder_coordinate", "union_build"])
            foreach (var (id, row) in ConfigManager.GetConfig(table).Rows())
                buildSize.TryAdd(id, row.GetInt("size"));
        var flags = ConfigManager.GetConfig("union", "Flag_colour") ?? JsonTree.Empty;
        foreach (var flag in flags.Keys)
            flagColor[flag] = XColorTable.BBCodeToColor(flags.GetString(flag));
        foreach (var (id, row) in ConfigManager.GetConfig("ancient_honor_colour").Rows())
        {
            m_honourColours[id] = XColorTable.BBCodeToColor(row.GetString("colour"));
            m_ownHonourColours[id] = XColorTable.BBCodeToColor(row.GetString("colour1"));
        }
    }
}
