namespace Movra.Game;

/// <summary>Alliances to join: the strongest, or those that a search finds.</summary>
[RequiresChild("UnionName", typeof(TextInput))]
[RequiresChild("UnionList", typeof(XList))]
public class UIStrongestUnionList : XUnionUI
{
    public const string Screen = "StrongestUnionListUI";

    private const int page = 1;

    private string lang = "";

    private TextInput Wanted => xWidget<TextInput>("UnionName")!;

    public static void Show() => Open(Screen);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Recommend();
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        xWidget<XList>("UnionList")!.Clear();
        Wanted.Text = "";
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnClick("UnionLanguage", () => UISelectLanguage.ShowSelectUnionLanguage(
            answer => ChooseLanguage(UnionTexts.LanguageCode(answer.GetString("lang")) ?? lang)));
        OnClick("ClearLang", () => ChooseLanguage(""));
        OnClick("searchBtn", Search);
        Wanted.Submitted = _ => Search();
        OnClick("CreatUnionBtn", UICreatStrongestUnion.Show);
    }

    private void ChooseLanguage(string code)
    {
        lang = code;
        SetShown("ClearLang", code != "");
        SetText("UnionLanguage", code == "" ? Localization.Get("clan_search_4") : UnionTexts.Language(code));
    }

    private void Recommend()
    {
        ChooseLanguage("");
        Union.GetJoinUnionListInfo(page, 2, reply => ShowUnions(reply.GetSubJsonTreeList("rank")));
    }

    private void Search()
    {
        if (Wanted.Text == "" && lang == "")
            Recommend();
        else
            Union.LanguageSearchUnion(Wanted.Text, lang, page, reply => ShowUnions(reply.GetSubJsonTreeList("group_arr")));
    }

    private void ShowUnions(List<JsonTree> unions)
    {
        SetShown("Tip", unions.Count == 0);
        Fill(xWidget<XList>("UnionList")!, unions, Draw);
        xWidget<ScrollView>("scroll")!.ResetPosition();
    }

    private void Draw(SceneObject row, JsonTree union)
    {
        var (gid, waits) = (union.GetString("gid"), union.GetString("wait") == "1");
        var (isTooWeak, hasApplied) = (Lord.sword < union.GetInt("power_limit"), waits && union.GetInt("join") != 0);
        SetText(row, "name", UnionTexts.KingdomMark(union, "S") + UnionTexts.Tagged(union));
        SetText(row, "power", UnionTexts.Amount(union, "g_sword"));
        SetText(row, "MemberNum", UnionTexts.Seats(union));
        SetFlag(row, "LanguageIcon", union.GetString("country_code"));
        SetText(row, "languageName", UnionTexts.Language(union.GetString("lang")));
        Part<Sprite>(row, "UnionIcon").SetSpriteName(union.GetString("g_img"));
        SetShown(row, "PowerBtn", isTooWeak);
        SetText(row, "PowerValue", UnionTexts.Amount(union, "power_limit"));
        SetShown(row, "JoinBtn", !isTooWeak);
        SetJoinLook(row, waits, hasApplied);
        OnClick(row, "JoinBtn", hasApplied ? () => Union.CancelJoinUnion(gid, _ => Leave()) : () => Join(gid));
        OnClick(row, "OtherUnionInfoBtn", () => UIOthersStrongestUnion.Show(gid, true, false));
    }

    private void Join(string gid) => Union.JoinUnion(gid, (error, _) =>
    {
        if (error != "ok")
        {
            Recommend();
            return;
        }
        Tell(Union.JoinNotice);
        Leave();
    });

    private void Leave()
    {
        CloseUI();
        UIStrongestUnion.Show();
    }
}
