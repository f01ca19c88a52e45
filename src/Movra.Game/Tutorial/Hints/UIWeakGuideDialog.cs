namespace Movra.Game;

/// <summary>Shows a question from the advisor with up to two answers.</summary>
[RequiresChild("task_1/tf_task_1", typeof(Label))]
[RequiresChild("task_2/tf_task_2", typeof(Label))]
public class UIWeakGuideDialog : PlayerScreen
{
    private const int AnswerCount = 2;

    /// <param name="question">The "content" of the question, and the answers as "button", each with "labelKey" and
    /// "data".</param>
    /// <param name="hintId">The id of the hint that asks the question.</param>
    public static void Show(JsonTree question, string hintId) =>
        UIMgr.instance.ShowUI("WeakGuideDialogUI", JsonTree.Create("info", question, "gid", hintId));

    protected override void Draw()
    {
        SetText("name", Text("hero_name_10015"));
        SetText("content", Text(Args.GetString("info.content")));
        for (var n = 1; n <= AnswerCount; n++)
        {
            var answer = Args.GetSubJsonTreeList("info.button").ElementAtOrDefault(n - 1);
            SetActive($"task_{n}", answer is not null);
            if (answer is null)
                continue;
            SetText($"tf_task_{n}", Text(answer.GetString("labelKey")));
            OnTap($"task_{n}",
                () => Answer(answer.GetString("data.type"), answer.GetString("data.params"), Args.GetString("gid")));
        }
    }

    private void Answer(string type, string targetHintId, string hintId)
    {
        if (type is not ("goto" or "finish" or "chat"))
            return;
        CloseUI();
        if (type == "finish")
            WeakGuideManager.setGuideFinish(targetHintId);
        if (type != "goto")
        {
            Complete();
            return;
        }
        Player.GetUnionController().GetUnionCenterPos(_ =>
        {
            UIMgr.instance.OnEvent(UIStrongestUnion.Screen, nameof(CloseUI));
            Complete();
            WeakGuideManager.excuteGuide(WeakGuideManager.GetGuideByID(targetHintId));
        });

        void Complete() => GlobalManager.instance.guideMgr.TriggerGuide(EnumGuideType.WeakGuideStepComplete, hintId);
    }
}
