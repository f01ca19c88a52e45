namespace Movra.Game;

/// <summary>The nursery, which shows the player's beds and the children in them.</summary>
public class UILoverChild : OffspringScreen
{
    private const int MinBedsToTeachAll = 5;

    protected override int ListType => 1;

    private static int BedCount => Store.GetInt("ladyInfo.BedCount");

    private static JsonTree BedPrices => LoverController.Table("child_posistion");

    public static void Show() => Open("LoverChildUI");

    public override void ChildKngiht(JsonTree knighted)
    {
        CloseUI();
        base.ChildKngiht(knighted);
    }

    public override void UpdateSelected()
    {
        var (child, isEmpty) = (Selected, Selected.IsEmpty);
        var isNamed = child.GetString("OffspringName") != "";
        var isGrown = isNamed && LoverController.IsAtLevelLimit(child)
            && child.GetString("OffspringType").Contains("adult", StringComparison.Ordinal);
        SetActive("emptySp", isEmpty);
        SetActive("childSp", !isEmpty);
        SetActive("GiveName", !isEmpty && !isNamed);
        SetActive("KinghtBtn", isGrown);
        SetActive("ChildInfo", isNamed && !isGrown);
        if (isEmpty)
            return;
        ShowSelected("infoLab", "child_10");
        xSubObject("GiveName").SetSprite("Gender", GenderIcon(child));
        if (isGrown)
            return;
        if (isNamed)
        {
            SetActive("unlockSp", BedCount < MinBedsToTeachAll);
            ShowLessons(BedCount >= MinBedsToTeachAll,
                BedCount >= MinBedsToTeachAll && Children.TrueForAll(static other =>
                    !Lovers.HasLessons(other) && other.GetString("OffspringName") != ""));
        }
        TriggerGuide("RegisteredControl", isNamed ? "btn_cultivate" : "btn_givenName");
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("DetailBtn", static () => ShowRules("child_desc"));
        OnTap("GiveNameBtn", ShowNameDialog);
        CloseOnTap("girlBtn", UILover.Show);
        RedrawOn(RebuildStrip, "ladyInfo.BedCount");
        GuideActionManager.ForceAddClickRect("btn_givenName", xSubObject("GiveNameBtn"));
        GuideActionManager.ForceAddClickRect("btn_cultivate", xSubObject("OnceBtn"));
        GuideActionManager.ForceAddClickRect("btn_close", xSubObject("Close"));
    }

    protected override void Draw()
    {
        ResetStrip();
        if (Children.Count > 0)
            Greet("sound_WH_2");
    }

    protected override void RebuildStrip() =>
        FillStrip(Lovers.GetChilds(), BedCount, BedCount < BedPrices.Count ? BuyBed : null);

    private static void BuyBed() =>
        UIBuyItemMessageBox.Show(
            "D", BedPrices.GetInt($"posistion_{BedCount + 1}"), Text("castle_upgradeImm"),
            static _ => Lovers.RequestAddChildNum());
}
