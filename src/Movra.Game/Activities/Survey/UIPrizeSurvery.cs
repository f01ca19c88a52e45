namespace Movra.Game;

/// <summary>A questionnaire with a reward.</summary>
public class UIPrizeSurvery : EventScreen
{
    private const string FreeTextQuestion = "8";

    /// <summary>
    /// The chosen options by question. A question is missing until the player has tapped one of its options.
    /// </summary>
    private readonly Dictionary<string, HashSet<string>> m_answers = [];

    public static void Show() => UIMgr.instance.ShowUI("PrizeSurveyUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_answers.Clear();
        xWidget<TextInput>("words").Text = "";
        xWidget<ScrollView>("ScrollView").ResetPosition();
        Object.ShowBanner("survey");
        Object.ShowGoods("ContainerItems/list", Table("surveyreward", 1).Goods("item"));
        List("ContainerInfo").Fill(Table("question").SubTrees(), (card, question) =>
        {
            card.Name = question.Key;
            card.List("Container").Fill(question.Row.SubTree("sections").Keys, (option, index) =>
            {
                option.Name = index;
                option.SetActive("check", false);
                option.SetText("Label", Text(question.Row.GetString("sections." + index)));
                option.SetListener(() => ToggleOption(question.Key, index));
            });
            ShowTitle(question.Key, false);
        });
        OnTap("btn_send", Send);
    }

    private static bool IsMultiple(string id) => Table("question", id).GetInt("type") == 1;

    private void ToggleOption(string id, string index)
    {
        if (!IsMultiple(id) || !m_answers.TryGetValue(id, out var chosen))
            m_answers[id] = chosen = [];
        if (!chosen.Remove(index))
            chosen.Add(index);
        foreach (var option in xSubObject($"ContainerInfo/{id}/Container").GetSubObjects())
            option.SetActive("check", chosen.Contains(option.Name));
        ShowTitle(id, false);
    }

    private void ShowTitle(string id, bool isMissing) => xSubObject("ContainerInfo/" + id).SetText(
        "label_title",
        Text(Table("question", id).GetString("key"))
            + (isMissing ? "[FF0000]"
            + Text(IsMultiple(id) ? "AwardedSurvey_select_tips1" : "AwardedSurvey_select_tips2") : ""));

    private void Send()
    {
        var content = new JsonTree();
        foreach (var (id, question) in Table("question").SubTrees())
        {
            if (m_answers.TryGetValue(id, out var chosen))
                content.SetStringList(id, [.. question.SubTree("sections").Keys.Where(chosen.Contains)]);
            if (question.GetInt("force") == 1 && chosen is not { Count: > 0 })
            {
                ShowMessage("msg_AwardedSurvey_1");
                ShowTitle(id, true);
                xWidget<ScrollView>("ScrollView").Show(xSubObject("ContainerInfo/" + id));
                return;
            }
        }
        content[FreeTextQuestion] = xWidget<TextInput>("words").Text;
        Player.GetOtherController().requestSurvey(content.ToString(), _ => CloseUI());
    }
}
