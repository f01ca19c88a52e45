namespace Movra.Game;

/// <summary>The advisor asks, and offers up to two answers.</summary>
[RequiresChild("task_1/tf_task_1", typeof(Label))]
[RequiresChild("task_2/tf_task_2", typeof(Label))]
public class UIWeakGuideDialog : PlayerScreen
{
    private const int Answers = 2;

    /// <param name="info">The "content", and for each "button" its "labelKey" and "data".</param>
    /// <param name="gid">The hint that asks.</param>
    public static void Show(JsonTree info, string gid) =>
        UIMgr.instance.ShowUI("WeakGuideDialogUI", JsonTree.Create("info", info, "gid", gid));

    protected override void Draw()
    {
        SetText("name", Text("hero_name_10015"));
        SetText("content", Text(Args.GetString("info.content")));
        for (var n = 1; n <= Answers; n++)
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

    private void Answer(string type, string hint, string guideID)
    {
        if (type is not ("goto" or "finish" or "chat"))
            return;
        CloseUI();
        if (type == "finish")
            WeakGuideManager.setGuideFinish(hint);
        if (type != "goto")
        {
            Complete();
            return;
        }
        Player.GetUnionController().GetUnionCenterPos(_ =>
        {
            UIMgr.instance.OnEvent(UIStrongestUnion.Screen, nameof(CloseUI));
            Complete();
            WeakGuideManager.excuteGuide(WeakGuideManager.GetGuideByID(hint));
        });

        void Complete() => GlobalManager.instance.guideMgr.TriggerGuide(EnumGuideType.WeakGuideStepComplete, guideID);
    }
}
