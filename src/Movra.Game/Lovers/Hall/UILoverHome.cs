namespace Movra.Game;

/// <summary>The family menu, which leads to companions, children and knights.</summary>
public class UILoverHome : LoverScreen
{
    public static void Show() => Open("LoverHomeUI");

    /// <summary>Updates the badges.</summary>
    [Callable]
    public void CheckRed()
    {
        xSubObject("Lover").SetGuidePoint(Lovers.LoverRed());
        xSubObject("Child").SetGuidePoint(Lovers.ChildRed());
        xSubObject("Married").SetGuidePoint(Lovers.KnightRed(LoverController.AllKnights) || Lovers.HasProposals);
    }

    protected override void OnStart()
    {
        base.OnStart();
        CloseOnTap("Lover", UILover.Show);
        OnTap("Child", OpenChildren);
        OnTap("Married", () =>
        {
            if (CountKnights(LoverController.AllKnights) == 0)
            {
                ShowMessage("family_marriage_unlock");
                return;
            }
            CloseUI();
            UILoverChildMarriage.Show();
        });
        RedrawOn(ShowFamily, "ladyInfo");
        Listen(LoverController.ProposalsChanged, CheckRed);
        GuideActionManager.ForceAddClickRect("btn_child", xSubObject("Child"));
    }

    protected override void Draw()
    {
        ShowFamily();
        TriggerGuide("EnterView", "LoverHomeUI");
    }

    private void ShowFamily()
    {
        var joinedCount = Lovers.MarriedGirlsNum();
        var hasKnights = CountKnights(LoverController.AllKnights) > 0;
        SetText("Lover/info",
            FormatCount("lover_5", joinedCount) + "\n"
            + FormatCount("lover_6", LoverController.GetAllGirls().Count - joinedCount));
        SetText("Child/info", ChildrenLockReason is null
            ? FormatCount("lover_7", Lovers.GetChilds().Count) : Text("family_noChild"));
        SetText("Married/info", hasKnights
            ? FormatCount("lover_8", CountKnights(LoverController.SingleKnights)) + "\n"
                + FormatCount("lover_9", CountKnights(LoverController.MarriedKnights))
            : Text("family_noAdult"));
        SetGrey(FindChild("Child"), ChildrenLockReason is not null);
        SetGrey(FindChild("Married"), !hasKnights);
        CheckRed();
    }

    private static int CountKnights(int knightKind) => Lovers.GetKnightChilds(knightKind).Count;

    private static string FormatCount(string key, int count) => NameValue(key, $"[B19201]{count}[-]");
}
