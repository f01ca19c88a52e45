namespace Movra.Game;

/// <summary>Offers a player without an alliance to find one or to found one.</summary>
public class UIStrongestUnionJoin : XUnionUI
{
    protected override bool IsForOutsiders => true;

    /// <param name="reset_help_join_union_flag">He came from a timer's hint, which isn't given again.</param>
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
            if (!IsAbroad)
                CloseUI();
            UICreatStrongestUnion.Show();
        });
    }
}
