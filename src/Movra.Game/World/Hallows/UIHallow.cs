namespace Movra.Game;

/// <summary>Shows the player's hallows. He can wear another one if the last change was long enough ago.</summary>
public sealed class UIHallow : HallowScreen
{
    private string m_selected_hallow_id = "";

    private static string WornId => Hallows.getCurHallow()?.GetString(HallowController.Hallow_ID) ?? "";

    public static void Show() => UIMgr.instance.ShowUI("HallowsUI");

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btn_rank", UIHallowRank.Show);
        OnTap("btn_replace", () => Hallows.replaceHallow(m_selected_hallow_id));
        Listen(CommonEventName.Update_Hallow_View, Draw);
        RedrawOn(UpdateSelection, "lord.hallows");
    }

    protected override void Draw() => Select(WornId);

    /// <summary>Updates the screen when the player has gained or lost a hallow.</summary>
    private void UpdateSelection() =>
        Select(Hallows.getHallowDataList().ContainsKey(m_selected_hallow_id) ? m_selected_hallow_id : WornId);

    private void Select(string id)
    {
        m_selected_hallow_id = id;
        var held = Hallows.getHallowDataList().GetKeys();
        List("list").Resize(held.Count);
        foreach (var (index, each) in held.Index())
        {
            List("list")[index].Object.NeedInChildren<XHallowItem>().Show(each, each == id);
            List("list")[index].Object.GetComponent<Button>().SetListener(() => Select(each));
        }
        ShowLarge(id);
        SetActive("label_des", WornId == "");
        SetText("label_effect", id == "" ? "" : $"{Text("word_INCREASE")}\n{BuffText(id)}\n{SpecialText(id)}");
        var record = id == "" ? JsonTree.Empty : Hallows.getHallowDataById(id);
        CountDown("ContainerTime", "hallow_protected", record.GetInt("p_t"));
        var (words, until) = id == WornId
            ? ("Hallow_NextCD", record.GetInt("u_t"))
            : ("Replace_cooldown", Hallows.hallow_replace_cd_time);
        CountDown("ContainerReplace", words, WornId == "" ? 0 : until);
        SetActive("btn_replace", WornId != "" && id != WornId && until <= Now);
    }

    private void CountDown(string place, string wordsKey, int until)
    {
        var timer = xWidget<XCountdown>(place);
        var left = until - Now;
        timer.StopCountDown();
        SetActive(place, left > 0);
        timer.before_string = Text(wordsKey);
        if (left > 0)
            timer.StartCountdown(left, XCountdown.GetModeBySeconds(left), () => Select(m_selected_hallow_id),
                isResetLabelColor: false);
    }
}
