namespace Movra.Game;

/// <summary>The wall in numbers.</summary>
public class UICityWallStatistics : TroopScreen
{
    public static void Show(string build_id, string build_lv) =>
        UIMgr.instance.ShowUI("CityWallStatisticsUI", JsonTree.Create("build_id", build_id, "build_lv", build_lv));

    protected override void Draw() => City.WallView(WhileOpen(reply =>
    {
        var effect = TroopRules.Effect(Args.GetString("build_id"), Args.GetInt("build_lv"));
        var (wall, traps) =
            (reply.GetSubJsonTree("wall_data", JsonTree.Empty),
                reply.GetSubJsonTree("wall_data.traps_list", JsonTree.Empty));
        xWidget<XList>("Info1").FillFacts(
        [
            ("Rampart_32", $"{wall.GetInt("wall_info.hp")}/{wall.GetInt("wall_info.max_hp")}"),
            ("Rampart_33", $"{TroopRules.Total(traps, "sum")}/{effect.GetInt("trap_num")}"),
            ("Rampart_34", $"{wall.GetSubJsonTree("formation")?.Count ?? 0}/{UICityDefenseWall.defHeroCount}"),
            ("Rampart_35", $"{TroopRules.Total(traps, "hurt")}/{effect.GetInt("trap_num")}"),
        ]);
        xWidget<XList>("Info3").FillFacts(traps.Keys.Select(id => ("arms_name_" + id, $"{traps.GetInt(id + ".sum")}")));
        Reveal("Traps", !traps.IsEmpty);
    }));
}
