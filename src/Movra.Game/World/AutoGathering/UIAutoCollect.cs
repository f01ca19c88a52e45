/*
 * Drives the auto gathering screen from the controller's replies: view and status replies go
 * through UpdateInfo, which sets the buttons, timer and march list. Draw fills the choice of
 * durations and then fetches; changed marches and a used item fetch again. The last status is kept
 * for the start/stop button, and the chosen item for ConfirmItem.
 */
namespace Movra.Game;

/// <summary>Shows how long auto gathering still runs, and lets the player choose what each march gathers.</summary>
public class UIAutoCollect : WorldScreen
{
    private const int SecondsPerHour = 3600;

    private static readonly ResType[] s_resources = [ResType.R, ResType.W, ResType.S, ResType.I, ResType.G];

    private string selectItem = "";
    private int m_status;

    private static AutoCollectController autoCtl => Player.Need<AutoCollectController>();

    public static void Show()
    {
        if (Check(City.castleLevel >= Rules.GetInt("ac_unlock"), Text("msg_unblock_ac", Rules.GetInt("ac_unlock"))))
            Open("AutoCollectionUI");
    }

    /// <summary>Ends auto gathering and deletes its settings.</summary>
    public static void Clean() => autoCtl.ReqClean();

    [Callable]
    public void UpdateInfo(JsonTree reply)
    {
        (m_status, var secondsLeft) = (reply.GetInt("info.status"), reply.GetInt("info.leftTime"));
        if (secondsLeft <= 0 && m_status != 0)
            CloseUI();
        SetActive("collectBtn", m_status == 0);
        SetActive("addBtn", m_status != 0);
        SetActive("progressSp", m_status != 0);
        SetActive("note", m_status == 0);
        SetSprite("statusBtn/icon", m_status == AutoCollectController.Running ? "btn_zanting" : "btn_bofang");
        if (secondsLeft >= 1 && m_status >= 1)
            Object.StartTimer(secondsLeft, reply.GetInt("info.totalTime"), Fetch);
        // Must follow the timer start: Paused is 2, so with time left the timer above was started
        // for it too. Here the bar and countdown are stopped and the remaining time is written as
        // plain text.
        if (m_status == AutoCollectController.Paused)
        {
            xWidget<XProgressSlideBar>("ProgressBar").Paused();
            xWidget<XCountdown>("Time").StopCountDown();
            SetText("Time", NumberFormat.Duration(secondsLeft));
        }
        UpdateMarchList();
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnMarchesChanged(Fetch);
        OnTap("setting", UIAutoCollectSetting.Show);
        // The status is read at the tap, not when the handler is set: 1 sends "stop", anything
        // else "start".
        OnTap("statusBtn", () => autoCtl.ReqChangeStatus(m_status, WhileOpen(UpdateInfo)));
        OnTap("addBtn", ConfirmItem);
        OnTap("collectBtn", () =>
        {
            // Too few soldiers at home only adds a question first; confirming it leads to the same
            // step.
            if (UISelectArmyToMarch.SoldiersAtHome >= AutoCollectController.GetMinSoldier())
                ConfirmItem();
            else
                ShowConfirm(Text("soldier_lack_ac", NumberFormat.Grouped(AutoCollectController.GetMinSoldier())),
                    ConfirmItem);
        });
    }

    protected override void Draw()
    {
        var durationList = xWidget<XDropList>("timeSp");
        var items = Items.GetItemsByType((int)enItemType.AUTO_COLLECT);
        durationList.defaultIndex = items.FindIndex(item => item.GetString("id") == Rules.GetString("ac_item"));
        durationList.SetInfo(items, static row => row.GetSceneObject("cell")!.SetText("name", HoursText(row)), row =>
        {
            selectItem = row.GetString("data.id");
            SetText("timeSp/Text", HoursText(row));
        });
        Fetch();

        // Integer division drops part hours: 28800 seconds show as 8, 5400 as 1.
        static string HoursText(JsonTree row) => Text("Maincity_8", row.GetInt("data.item_time") / SecondsPerHour);
    }

    private void Fetch() => autoCtl.ReqAutoView(WhileOpen(UpdateInfo));

    private void ConfirmItem()
    {
        if (selectItem != "")
            UIResetLordGenius.Show(selectItem, "", () => autoCtl.ReqUseCollectItem(selectItem, _ => Fetch()));
    }

    private void UpdateMarchList()
    {
        // Renews the split of soldiers that CheckMarch reads; the rows below take their data from
        // autoMarch alone.
        autoCtl.UpdateMarchSoldier();
        List("preList").Fill(Enumerable.Range(1, Rules.GetInt("ac_troops")), (row, presetNumber) =>
        {
            var preset = autoCtl.autoMarch?.GetSubJsonTree($"{presetNumber}") ?? JsonTree.Empty;
            row.SetText("nameLab", Text("word_preset") + presetNumber);
            // The limit is tested first, so with a limit of 2 preset 3 reads as locked whatever
            // its march_id.
            row.SetText("statusLab", presetNumber > City.GetMarchLimit() ? "[FF0000]" + Text("word_locked")
                : preset.GetString("march_id") == "" ? Text("departing_ac")
                : "[00FF00]" + Text("departed_ac"));
            row.GetWidget<XList>("resSp").Fill(s_resources, (choice, resource) =>
            {
                choice.GetWidget<Sprite>("icon").SetSpriteName($"{resource}");
                choice.SetActive("chosen", (int)resource == preset.GetInt("res_id"));
                // The controller stores the presets from the reply before calling back, so
                // redrawing the list is enough without another fetch.
                choice.SetListener(() => autoCtl.ReqSetMarch(presetNumber, resource, UpdateMarchList));
            });
        });
    }
}
