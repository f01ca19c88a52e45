/*
 * Keeps one selected hallow id and rebuilds the whole screen from it in Select, which runs on
 * drawing, on a tap, on a data change and when a countdown ends. Empty ids stand for no selection
 * and no worn hallow. Replacing goes through HallowController, whose reply updates lord.hallows
 * and fires Update_Hallow_View.
 */
namespace Movra.Game;

/// <summary>Shows the player's hallows. Lets him wear another one, unless he has changed it too recently.</summary>
public sealed class UIHallow : HallowScreen
{
    private string m_selected_hallow_id = "";

    private static string WornId => hallowCtl.getCurHallow()?.GetString(HallowController.Hallow_ID) ?? "";

    public static void Show() => UIMgr.instance.ShowUI("HallowsUI");

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btn_rank", UIHallowRank.Show);
        OnTap("btn_replace", () => hallowCtl.replaceHallow(m_selected_hallow_id));
        // The event goes to Draw, which jumps to the worn hallow, while a plain change of the data
        // keeps the player's selection if it still exists.
        Listen(CommonEventName.Update_Hallow_View, Draw);
        RedrawOn(UpdateSelection, "lord.hallows");
    }

    protected override void Draw() => Select(WornId);

    /// <summary>
    /// Redraws the screen after a hallow has been gained or lost. If the selected hallow is gone, selects the worn one.
    /// </summary>
    private void UpdateSelection() =>
        Select(hallowCtl.getHallowDataList().ContainsKey(m_selected_hallow_id) ? m_selected_hallow_id : WornId);

    private void Select(string id)
    {
        m_selected_hallow_id = id;
        var heldIds = hallowCtl.getHallowDataList().GetKeys();
        List("list").Resize(heldIds.Count);
        foreach (var (index, hallowId) in heldIds.Index())
        {
            List("list")[index].Object.NeedInChildren<XHallowItem>().Show(hallowId, hallowId == id);
            List("list")[index].Object.GetComponent<Button>().SetListener(() => Select(hallowId));
        }
        ShowLarge(id);
        SetActive("label_des", WornId == "");
        SetText("label_effect", id == "" ? "" : $"{Text("word_INCREASE")}\n{BuffText(id)}\n{SpecialEffectText(id)}");
        var record = id == "" ? JsonTree.Empty : hallowCtl.getHallowDataById(id);
        CountDown("ContainerTime", "hallow_protected", record.GetInt("p_t"));
        // The worn hallow shows when its effect is free again (u_t); another one shows when the
        // worn hallow may be changed (c_t).
        var (captionKey, endTime) = id == WornId
            ? ("Hallow_NextCD", record.GetInt("u_t"))
            : ("Replace_cooldown", hallowCtl.hallow_replace_cd_time);
        // With no hallow worn, 0 makes the time left negative, which hides the timer.
        CountDown("ContainerReplace", captionKey, WornId == "" ? 0 : endTime);
        // For a hallow that isn't worn, endTime is the change cooldown, so the button appears once
        // that has run out.
        SetActive("btn_replace", WornId != "" && id != WornId && endTime <= Now);
    }

    private void CountDown(string timerName, string captionKey, int endTime)
    {
        var timer = xWidget<XCountdown>(timerName);
        var secondsLeft = endTime - Now;
        timer.StopCountDown();
        SetActive(timerName, secondsLeft > 0);
        timer.before_string = Text(captionKey);
        // When the time is up, selecting the same hallow again recomputes timers and button, so
        // the replace button can appear without a tap.
        if (secondsLeft > 0)
            timer.StartCountdown(secondsLeft, XCountdown.GetModeBySeconds(secondsLeft), () =>
                Select(m_selected_hallow_id),
                isResetLabelColor: false);
    }
}
