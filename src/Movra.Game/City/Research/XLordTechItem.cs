namespace Movra.Game;

/// <summary>
/// A node in a tree of technologies or talents. Complete nodes are gold, the one being researched is cyan, and
/// locked ones are grey.
/// </summary>
public class XLordTechItem : XUIBehaviour
{
    private const float HalfColumn = 82.5f;
    private const int TopRow = 684, RowHeight = 314;

    private JsonTree? curServerTechCfg;

    /// <summary>Whether all prerequisites were met at the last check.</summary>
    public bool isUpgrade { get; private set; } = true;

    /// <summary>Whether <see cref="SetInfo"/> moves the node to its position in the tree.</summary>
    public bool SetPos { get; set; } = true;

    public static void ConfigPosTranToLocalPos(int ix, int iy, int max_column, out float x, out float y) =>
        (x, y) = ((2 * ix - max_column - 1) * HalfColumn, TopRow - RowHeight * iy);

    public static int GetMaxColunm(JsonTree techData) =>
        techData.SubTrees().Select(static entry => entry.Row.SubTrees().FirstOrDefault().Row?.GetInt("pos.x") ?? 0)
            .Append(0).Max();

    /// <summary>
    /// Returns a node's position in the tree. The z coordinate is that of <paramref name="transPos"/>.
    /// </summary>
    public static Vector3 UpdataPos(Vector3 transPos, int ix, int iy, int max_column)
    {
        ConfigPosTranToLocalPos(ix, iy, max_column, out transPos.X, out transPos.Y);
        return transPos;
    }

    /// <param name="iconName">Id of the technology or talent, which is also the name of its icon.</param>
    /// <param name="techData">The rows of the technology or talent, by level.</param>
    /// <param name="m_zub">Used to check whether the technology is being researched.</param>
    /// <param name="CurServerTech">The player's levels, by id.</param>
    public void SetInfo(string iconName, JsonTree techData, ZubCityController m_zub, JsonTree? CurServerTech,
        int max_colunm)
    {
        curServerTechCfg = CurServerTech;
        var (level, max) = (CurServerTech?.GetInt(iconName) ?? 0, techData.Count - 1);
        var row = techData.Level(Math.Min(level, max)) ?? JsonTree.Empty;
        if (SetPos)
            Transform.LocalPosition = UpdataPos(Transform.LocalPosition, row.GetInt("pos.x"), row.GetInt("pos.y"),
                max_colunm);
        xWidget<Sprite>("Icon").SetSpriteName(iconName);
        xLabel("name").SetTextKey(row.GetString("name_key"));
        xWidget<ProgressBar>("progressBar").Value = max > 0 ? (float)level / max : 0;
        xLabel("progressBar").Text = $"{level}/{max}";
        UpdataNeedTech(row);

        var (state, bar, aura) = m_zub.TechOnUpgrade(iconName) ? ("busy", "blue", "50E0FF")
            : level >= max ? ("done", "gold", "FFB030")
            : (isUpgrade ? "open" : "shut", "green", "");
        xWidget<Sprite>("frame").SetSpriteName("node_" + state);
        xWidget<Sprite>("Foreground").SetSpriteName("bar_" + bar);
        Object.SetActive("aura", aura.Length > 0);
        if (aura.Length > 0)
            xWidget<Sprite>("aura").Color = XColorTable.BBCodeToColor(aura);
    }

    /// <summary>Shows the node as locked if a prerequisite in the given row isn't met.</summary>
    public void UpdataNeedTech(JsonTree tech)
    {
        Object.SetActive("mask", !ReturnIsUpgrade(tech.GetSubJsonTree("need_tech") ?? JsonTree.Empty));
        xWidget<Sprite>("Icon").SetGrey(!isUpgrade);
    }

    /// <summary>Updates <see cref="isUpgrade"/> and returns whether all prerequisites are met.</summary>
    public bool ReturnIsUpgrade(JsonTree needTech) =>
        isUpgrade = needTech.GetKeys().TrueForAll(id => curServerTechCfg?.GetInt(id) >= needTech.GetInt(id));

    /// <summary>Highlights the node with the given id, and no other.</summary>
    internal static void Select(XList nodes, string id)
    {
        foreach (var node in nodes)
            node.Object.SetActive("Select", node.Object.Name == id);
    }
}
