namespace Movra.Game;

/// <summary>
/// Shows the result of a search: a townsperson's story with two choices, or a talk with a companion, who may then join
/// the player.
/// </summary>
public class UISearchLoverPlot : LoverScreen
{
    private static readonly string[] s_pages = ["NpcInfo", "girlInfo", "weddingInfo"];
    private static readonly string[] s_choices = ["leftBtn", "rightBtn"];

    private PlotType type;
    private List<JsonTree> dialogList = [];
    private int dialogIndex;
    private bool isWedding;

    /// <summary>Collects the reward. Called when the story ends or the screen is closed early.</summary>
    private Action? _collectReward;

    public enum PlotType
    {
        Event = 0,
        Unmarried = 1,
        Married = 2,
        Wedding = 3,
    }

    private string PersonId => Args.GetString("Id");

    private JsonTree NpcCfg => LoverController.GetCompanionRow(PersonId);

    public static void Show(JsonTree find) => UIShowQueueMgr.instance.ShowUI("SearchLoverPlotUI", find);

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        if (HasPlayer)
            CollectReward();
    }

    protected override void OnStart()
    {
        base.OnStart();
        xSubObject("anywhere").SetListener(ScreenClick, "NULL");
    }

    protected override void Draw()
    {
        isWedding = false;
        type = NpcCfg.GetInt("type") != 1 ? PlotType.Event
            : Args.GetInt("Flag") == 1 ? PlotType.Wedding
            : Lovers.IsMarried(PersonId) ? PlotType.Married : PlotType.Unmarried;
        SetText("title", Text("girl_" + NpcCfg.GetString("building")));
        ShowPicture(Object, "Bg", "buildBg/" + NpcCfg.GetString("building"));
        if (type == PlotType.Married)
            Lovers.ReportFirstDance();
        if (type == PlotType.Event)
            EventInfo();
        else
            GrilInfo();
    }

    private SceneObject ShowPage(string page)
    {
        foreach (var name in s_pages)
            SetActive(name, name == page);
        return xSubObject(page);
    }

    private void EventInfo()
    {
        var page = ShowPage("NpcInfo");
        var story = Args.GetString("task_id");
        var choices = LoverController.GetEvent(story, Args.GetInt("task_limit"));
        ShowPicture(page, "Icon", "bust/" + PersonId);
        page.SetText("npcName", Lovers.NameOf(PersonId));
        page.SetText("desc", Text(story));
        _collectReward = choices.Count > 0 ? () => RequestChoiceReward(choices[0]) : null;
        foreach (var (i, button) in s_choices.Index())
        {
            SetActive(button, i < choices.Count);
            if (i < choices.Count)
                SetEventBtn(button, choices[i]);
        }
    }

    private void SetEventBtn(string name, JsonTree choice)
    {
        var reward = choice.GetSubJsonTree("reward") is { } items
            ? LoverController.GetLastPair(items)
            : new ID_Count("EXP_L", choice.GetInt("lord_exp"));
        var button = xSubObject(name);
        button.SetText("label", Text(choice.GetString("choice")));
        button.SetSprite("rewardIcon", LoverController.Table("item").GetString(reward.id + ".iconName", reward.id)!);
        button.SetText("rewardNum", $"+{reward.count:N0}");
        OnTap(name, () =>
        {
            _collectReward = () => RequestChoiceReward(choice);
            CloseUI();
        });
    }

    private static void RequestChoiceReward(JsonTree choice) =>
        Lovers.RequestEventTaskReward(choice.GetString("task"), choice.GetString("id_num"));

    private void CollectReward()
    {
        var collect = _collectReward;
        _collectReward = null;
        collect?.Invoke();
    }

    private void GrilInfo()
    {
        var talk = type switch { PlotType.Unmarried => "strange", PlotType.Married => "married", _ => "marrying" };
        dialogList = NpcCfg.GetSubJsonTreeList(talk + "_talk");
        dialogIndex = 0;
        var find = Args;
        _collectReward = () => LoverController.ShowGains(find);
        if (type == PlotType.Unmarried)
            ShowMessage($"{Text("visit_10")} +{NpcCfg.GetInt("train_add")}");
        else if (type == PlotType.Married)
            ShowMessage($"{Text("lover_12")} +{NpcCfg.GetInt("train_add_intimacy")}");
        PlayVoice(NpcCfg.GetString(talk + "_sound"));
        ShowPicture(ShowPage("girlInfo"), "girlIcon", $"girlsImg/{PersonId}{Lovers.GetGenderSuffix(PersonId)}_img");
        PlayPlot();
    }

    private void PlayPlot()
    {
        var page = xSubObject("girlInfo");
        var line = dialogList[dialogIndex++];
        page.SetText("npcName",
            line.GetString("says") == "lover" ? Lovers.NameOf(PersonId) : Markup.Escape(Store.GetString("lord.name")));
        page.SetText("desc", Text(line.GetString("key")));
        xWidget<AlphaTween>("infoSp").Restart();
    }

    private void ScreenClick()
    {
        if (type == PlotType.Event)
            return;
        if (xWidget<AlphaTween>("infoSp") is { Enabled: true } fade)
        {
            fade.Finish();
        }
        else if (dialogIndex < dialogList.Count)
        {
            PlayPlot();
        }
        else if (isWedding)
        {
            GetGirl();
        }
        else
        {
            CollectReward();
            if (type == PlotType.Wedding)
                SetWeddingPlot();
            else
                CloseUI();
        }
    }

    private void SetWeddingPlot()
    {
        isWedding = true;
        var page = ShowPage("weddingInfo");
        page.SetActive("desc", true);
        page.SetActive("getGirlSp", false);
        ShowPicture(Object, "Bg", "buildBg/weddingBg1");
        SetText("title", Text("girl_chapel"));
        SetText("weddingLab", Text("visit_9", Markup.Escape(Store.GetString("lord.name")), Lovers.NameOf(PersonId)));
    }

    private void GetGirl()
    {
        var page = xSubObject("weddingInfo");
        page.SetActive("desc", false);
        page.SetActive("getGirlSp", true);
        ShowPicture(Object, "Bg", "buildBg/weddingBg2");
        ShowPicture(page, "weddingIcon", $"girlsImg/{PersonId}_img");
        SetText("girlName", Lovers.NameOf(PersonId));
        SetText("talk", Text(NpcCfg.GetStringList("marry_talk").FirstOrDefault("")));
        PlayVoice(NpcCfg.GetString("marry_sound"));
    }
}
