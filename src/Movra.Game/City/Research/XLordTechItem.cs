namespace Movra.Game;

/// <summary>
/// A node of a tree of technologies or talents; its kit part is "technode". Gold is done, cyan running, grey shut.
/// </summary>
public class XLordTechItem : XUIBehaviour
{
    private const float HalfColumn = 82.5f;
    private const int TopRow = 684, RowHeight = 314;

    private JsonTree? curServerTechCfg;

    /// <summary>Whether the prerequisites that were last tested are met.</summary>
    public bool isUpgrade { get; private set; } = true;

    /// <summary>The node moves to its place in the tree.</summary>
    public bool SetPos { get; set; } = true;

    public static void ConfigPosTranToLocalPos(int ix, int iy, int max_column, out float x, out float y) =>
        (x, y) = ((2 * ix - max_column - 1) * HalfColumn, TopRow - RowHeight * iy);

    public static int GetMaxColunm(JsonTree techData) =>
        techData.SubTrees().Select(static entry => entry.Row.SubTrees().FirstOrDefault().Row?.GetInt("pos.x") ?? 0)
            .Append(0).Max();

    public static Vector3 UpdataPos(Vector3 transPos, int ix, int iy, int max_column)
    {
        ConfigPosTranToLocalPos(ix, iy, max_column, out transPos.X, out transPos.Y);
        return transPos;
    }

    /// <param name="iconName">The entry's id.</param>
    /// <param name="techData">Its rows by level.</param>
    /// <param name="m_zub">Tells whether it is being studied.</param>
    /// <param name="CurServerTech">The player's levels by id.</param>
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

    public void UpdataNeedTech(JsonTree tech)
    {
        Object.SetActive("mask", !ReturnIsUpgrade(tech.GetSubJsonTree("need_tech") ?? JsonTree.Empty));
        xWidget<Sprite>("Icon").SetGrey(!isUpgrade);
    }

    /// <summary>Whether all prerequisites are met.</summary>
    public bool ReturnIsUpgrade(JsonTree needTech) =>
        isUpgrade = needTech.GetKeys().TrueForAll(id => curServerTechCfg?.GetInt(id) >= needTech.GetInt(id));

    /// <summary>Marks the node of an id, and no other of its list.</summary>
    internal static void Select(XList nodes, string id)
    {
        foreach (var node in nodes)
            node.Object.SetActive("Select", node.Object.Name == id);
    }
}
