namespace Movra.Game;

/// <summary>The three ways of the family: companions, children and knights.</summary>
public class UILoverHome : LoverScreen
{
    public static void Show() => Open("LoverHomeUI");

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
            if (Knights(LoverController.AllKnights) == 0)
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
        var joined = Lovers.MarriedGirlsNum();
        var hasKnights = Knights(LoverController.AllKnights) > 0;
        SetText("Lover/info",
            $"{Count("lover_5", joined)}\n{Count("lover_6", LoverController.GetAllGirls().Count - joined)}");
        SetText("Child/info", ChildrenLock is null
            ? Count("lover_7", Lovers.GetChilds().Count) : Text("family_noChild"));
        SetText("Married/info", hasKnights
            ? $"{Count("lover_8", Knights(LoverController.SingleKnights))}\n{Count("lover_9", Knights(LoverController.MarriedKnights))}"
            : Text("family_noAdult"));
        Grey(FindChild("Child"), ChildrenLock is not null);
        Grey(FindChild("Married"), !hasKnights);
        CheckRed();
    }

    private static int Knights(int list) => Lovers.GetKnightChilds(list).Count;

    private static string Count(string key, int count) => NameValue(key, $"[B19201]{count}[-]");
}
