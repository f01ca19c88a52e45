using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>Tells a client what its armies have done, for the tasks that it counts along.</summary>
internal sealed class TaskNotices : Feature
{
    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        foreach (var (type, _) in player.Tables["deeds"]["notice"].Members().Where(notice => notice.Value.Text("deed") == deed))
        {
            var info = new JsonObject { ["type"] = int.Parse(type), ["num"] = amount };
            player.Turn.Pushes.ToPlayer(
                player.Id, AckSysNoticeActStage, new JsonObject { ["type"] = "task", ["taskInfo"] = info.ToJsonString() });
        }
    }
}
