namespace Movra.Game;

/// <summary>A flag that shows whether a cell belongs to the player's alliance or to another.</summary>
public sealed class XUnionFlag : XUIBehaviour
{
    /// <summary>
    /// Updates the flag for a cell. Returns the id of the alliance that owns the cell; "" if there is none.
    /// </summary>
    public string UpdateFlagStatus(int k, int x, int y, MAP_TP mapTp)
    {
        var world = GlobalManager.main_actor!.GetWorldController();
        var flag = xButton("flag");
        var territory = world.GetGirdTerritoryInfo(k, x, y);
        flag.Object.SetActive(territory != null);
        if (territory == null)
            return "";
        flag.SetButtonSpriteName(
            world.CheckGirdIsUnion(k, x, y) ? "icon_wofangziyuanqizhi" : "icon_feiwofangziyuanqizhi");
        var tip = Format("owner_territory", Markup.Escape($"[{territory.Owner.createGSName}]"));
        if (mapTp == MAP_TP.RES && world.CheckGirdIsUnion(k, x, y)
            && world.GetMapGridData(k, x, y)?.IdNumber() is not ((int)ResType.D or (int)ResType.GD))
            tip += "\n" + Format(
                "collect_res_buff", MathF.Round(100 * ConfigManager.Table("kelda_rule").GetFloat("collect_bonus"), 2));
        flag.SetListener(() => UITip.ShowTextTip(tip));
        return territory.gid;

        static string Format(string key, object value) =>
            string.Format(CultureInfo.InvariantCulture, Localization.Get(key), value);
    }
}
