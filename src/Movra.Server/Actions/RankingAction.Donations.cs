using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed partial class RankingAction : GameAction
{
    public void donateRank()
    {
        var alliance = Player.Alliance ?? throw RefusalException.Impossible();
        var span = Form.Int("type", 1, 3);
        var rows = new JsonArray();
        foreach (var (index, member) in alliance.Members.OrderByDescending(member =>
            alliance.GetDonatedPoints(member.Id, span)).Index())
        {
            var row = alliance.MemberRow(member);
            (row["rank"], row["num"]) = (index + 1, alliance.GetDonatedPoints(member.Id, span));
            (row["gstatus"], row["title_id"]) = (row.Int("status"), row.Int("group_title_id"));
            rows.Add(row);
            if (member.Id == Player.Id)
                Reply["my_rank"] = index + 1;
        }
        Reply["rank_list"] = rows;
    }
}
