/*
 * Requests the proposals when drawn, and lists them with buttons to accept or reject each one.
 */
namespace Movra.Game;

/// <summary>Lists the proposals that other lords have made to the player.</summary>
public class UILoverChildMarriageList : MarriageScreen
{
    public static void Show() => Open("LoverChildMarriageListUI");

    protected override void Draw()
    {
        xWidget<XList>("list").Clear();
        Lovers.RequestMarriageListView(WhileOpen(Fill));
    }

    private void Fill(JsonTree reply) => FillPartners(reply, (row, suitor) =>
    {
        row.Need("OkBtn").SetListener(() => UIChildProposeAccept.AcceptProposal(suitor));
        // The reply to a rejection goes to Fill too, so it must carry the remaining proposals
        // under "MarriageList".
        row.Need("CancelBtn")
            .SetListener(() => Lovers.RequestCancelMarriage(suitor.GetString("OffspringId"), WhileOpen(Fill)));
    });
}
