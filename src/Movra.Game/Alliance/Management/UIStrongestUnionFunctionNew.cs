namespace Movra.Game;

/// <summary>A version of the management menu with two parts: one for every member and one for the leader.</summary>
public class UIStrongestUnionFunctionNew : XUnionFunctionUI
{
    private int sId;

    public static void Show(string leaderName, string s_id) =>
        Open("StrongestUnionFunctionNewUI", "leaderName", leaderName, "s_id", s_id);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        sId = e.ps.GetInt("s_id");
        SetActive("QuitUnionBtn", !Union.IsLeader);
        SetActive("Down", Union.IsLeader);
    }

    protected override void OnStart()
    {
        base.OnStart();
        var actions = ScreenActions;
        actions["UnionInfoBtn"] = static () => UIOthersStrongestUnion.Show(Union.gid, false, false);
        actions["EnlistSetBtn"] = UIStrongestUnionRequest.Show;
        foreach (var (name, action) in actions)
            OnTap(name, action + CloseUI);
        OnTap("QuitUnionBtn", static () => UIStrongestUnionDissolve.Show(UIStrongestUnionDissolve.Exit, ""));
        OnTap("ChangeNationBtn", () =>
        {
            if (Lord.k == sId)
                ShowMessage("Maincity_326");
            else
                Union.ChangeUnionNation(CloseUI);
        });
    }
}
