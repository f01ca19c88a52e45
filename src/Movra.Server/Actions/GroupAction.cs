using System.Text.Json.Nodes;
using Shell.Pb3;

namespace Movra.Server;

/// <summary>What a member gets from his alliance. Seeded allies answer at once.</summary>
internal sealed partial class GroupAction : GameAction
{
    private const string Embassy = "B18";

    /// <summary>
    /// Each ally takes a share off a construction (type 1), a study (2) or a healing (4); the embassy lets more of them help.
    /// </summary>
    public void askGroupHelp()
    {
        var (kind, idu) = (Form.Number("type"), Form.Id("build_idu"));
        if (!Player.HasAlliance || Player.WorkToHelp(kind, idu) is not var (work, endKey) || work.Int("help") == 1)
            throw new Refusal("msg_impossible_upgrade");
        var (rules, building) = (Tables["kelda_rule"], Player.Building(idu));
        var most = Math.Max(rules.Int("help_num"), Player.Level(Embassy, Player.BestLevel(Embassy)).Int("effect_show.can_help_num"));
        var (asked, end, helps) = (work.Number(endKey), work.Number(endKey), 0);
        var share = Math.Max(rules.Number("help_time"), (asked - Now) / 100);
        foreach (var ally in Player.Alliance!.Members.Where(ally => ally.IsSeeded).Take(most).TakeWhile(_ => end > Now))
        {
            (end, helps) = (Math.Max(Now, end - share), helps + 1);
            var info = new JsonObject
            {
                ["type"] = kind, ["idu"] = idu, ["end_time"] = end, ["name"] = ally.Name,
                ["b_id"] = building.Text("build_id"), ["b_lv"] = building.Int("build_lv"),
                ["t_id"] = building.Text("tech_id"), ["t_lv"] = building.Int("tech_lv"),
            };
            var notice = new JsonObject { ["msg"] = new JsonObject { ["info"] = info }.ToJsonString() };
            Turn.Pushes.ToPlayer(Player.Id, Proto.Types.No.AckSysNoticeHelp, notice);
        }
        (work[endKey], work["help"]) = (end, 1);
        Player.HelpList.Add(new JsonObject
        {
            ["type"] = kind, ["idu"] = idu, ["start_time"] = work.Number("start_time"), ["end_time"] = end, ["save_time"] = asked - end,
            ["current"] = helps, ["max"] = most,
        });
        // Clients take the ends of all entries for the present ones, and items may have moved those.
        foreach (var help in Player.HelpList)
            if (Player.WorkToHelp(help.Int("type"), help.Text("idu")) is var (record, key))
                help!["end_time"] = record.Number(key);
        Reply.Set("help_list." + Player.Uidk, Player.HelpList.DeepClone());
        Player.CatchUp();
    }

    /// <summary>The high ranks may ask for a resource, once in a while.</summary>
    public void transportMe()
    {
        var (resource, rules) = (Form.Id("res_id"), Tables["kelda_rule"]);
        if (Player.Rank < Rank.R4 || resource is not ("G" or "W" or "S" or "I" or "R"))
            throw new Refusal("msg_impossible_check");
        if (Player.Own.Number("next_support") is var next && next > Now)
            throw TooEarly("msg_code_4", next);
        Player.Own["next_support"] = Now + rules.Number("support_cd");
        Player.Change(resource, rules.Number("support_res"));
    }
}
