/*
 * Shows the wait until the next free tavern draw and makes draws; Tavern supplies the timer and
 * the prizes.
 */
using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed partial class FeedAction
{
    public void viewLottery()
    {
        var secondsUntilFree = new Tavern(Player).SecondsUntilFree;
        Reply["free_one"] = secondsUntilFree == 0 ? 1 : 0;
        Reply["free_normal"] = new JsonObject { ["num"] = 0, ["time"] = 0 };
        Reply["free_top"] = new JsonObject { ["num"] = 1, ["time"] = secondsUntilFree };
    }

    public void lottery()
    {
        var tavern = new Tavern(Player);
        var kind = Form.Int("type");
        var drawn = tavern.Draw(kind);
        Reply["reward"] = drawn;
        // Read after Draw, so the reply reflects what the draw did to the timer. Kinds that aren't
        // advanced report 0 for both fields.
        Reply["next_free_time"] = Tavern.IsAdvanced(kind) ? tavern.SecondsUntilFree : 0;
        Reply["free_num"] = Tavern.IsAdvanced(kind) ? 1 : 0;
        // Reports the lord's power without that of the new heroes, because clients add theirs themselves.
        Player.MarkReported("lord_sword");
        // If the power is 1,000 after prizes worth 120 and 30, the reply says 850 and clients add
        // the 150.
        Reply["lord_sword"] = Player.Data.Long("lord.sword") - drawn.Sum(prize => prize.Value.Long("sword"));
    }
}
