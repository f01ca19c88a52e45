namespace Movra.Game;

/// <summary>Suggests to a player without an alliance that he joins or founds one.</summary>
public class UIStrongestUnionJoin : XUnionUI
{
    protected override bool IsForOutsiders => true;

    /// <param name="reset_help_join_union_flag">Whether to remove the hints beside running constructions and research
    /// that suggest joining an alliance.</param>
    public static void Show(bool reset_help_join_union_flag)
    {
        Open("StrongestUnionJoinUI");
        if (reset_help_join_union_flag)
            Player.GetZubCityController().HelpJoinUnionFlag = false;
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("JoinUnionBtn", () =>
        {
            CloseUI();
            UIStrongestUnionList.Show();
        });
        OnTap("createBtn", () =>
        {
            if (!IsInCrossServerEvent)
                CloseUI();
            UICreatStrongestUnion.Show();
        });
    }
}
