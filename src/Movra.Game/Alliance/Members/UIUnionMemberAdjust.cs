/*
 * Selects the tab of the member's current rank and, when the button is tapped, sends the rank of
 * the tab that is then selected. s_ranks translates between tab names and ranks in both
 * directions. The screens close only in the callback of SetGrade.
 */
namespace Movra.Game;

/// <summary>Gives a member another rank.</summary>
public class UIUnionMemberAdjust : XUnionUI
{
    private static readonly Dictionary<string, int> s_ranks = new()
    {
        ["DeputyLeader"] = UnionRank.R4, ["Manager"] = UnionRank.R3, ["Elite"] = UnionRank.R2,
        ["Member"] = UnionRank.R1,
    };

    private string uid = "";

    protected override bool IsForMembers => true;

    private UIToggleEx toggle => xWidget<UIToggleEx>("toggle");

    /// <param name="playerCfg">The member's record, with "name", "uid" and "status".</param>
    public static void Show(JsonTree playerCfg) => Open("UnionMemberAdjustUI", "playerCfg", playerCfg);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var member = e.ps.GetSubJsonTree("playerCfg") ?? [];
        var rank = e.ps.GetInt("playerCfg.status");
        uid = member.GetString("uid");
        // Without a matching tab, FirstOrDefault returns a default pair whose Key is null, and the
        // method leaves the toggle and the text as they are. This happens for a rank that s_ranks
        // doesn't list.
        if (s_ranks.FirstOrDefault(tab => tab.Value == rank).Key is not { } current)
            return;
        toggle.SetTab(current);
        SetText("PlayerGrade",
            UnionTexts.Format("Maincity_1_19", UnionTexts.Escaped(member, "name"),
                ZubUnionController.GetUnionDutyIcon(rank)));
    }

    protected override void OnStart()
    {
        base.OnStart();
        CloseIfMemberLeaves(() => uid);
        OnTap("AdjustGradeBtn",
            () => Union.SetGrade(toggle.currentTab is { } tab ? $"{s_ranks[tab.Name]}" : "", uid, _ =>
            {
                CloseUI();
                Close("PlayerCastleUI", "WorldPlayerInteractUI");
            }));
    }
}
