/*
 * Draws the three chests from the city's alchemy data. Draw shows the data at hand first and then
 * calls UpdateUI, which requests the data and draws the chests again in its callback. Collecting
 * an essence and the end of a countdown also lead to UpdateUI. Tapping a chest collects a finished
 * essence or opens UIAlchemyDetail, which refreshes this screen after a change.
 */
namespace Movra.Game;

/// <summary>
/// Shows the alchemist's three chests. A chest is empty, or its essence is waiting, being converted or ready to
/// collect.
/// </summary>
[RequiresChild("slots", typeof(Widget))]
public class UIAlchemy : PlayerScreen
{
    private const string FeatureId = "B29";

    public UIAlchemy() => isNeedGoBack = true;

    public static void Show()
    {
        var features = Player.GetFeatureController();
        if (features.CheckFeatureIsUnlock(FeatureId))
            UIMgr.instance.ShowUI("AlchemyUI");
        else
            ShowMessage(features.GetUnlockTip(FeatureId));
    }

    [Callable]
    public void UpdateUI() => City.GetAlchemyView(WhileOpen(_ => ShowSlots()));

    /// <summary>
    /// Returns an empty row for an unknown id, so that callers can read from it without a null
    /// check.
    /// </summary>
    internal static JsonTree EssenceRow(string id) => ConfigManager.GetConfig("kelda_lair_de", id) ?? JsonTree.Empty;

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("ruleBtn", static () => UIRule.Show(RULE_TYPE.ALCHEMY, "", "word_ruleDescription"));
        OnTap("btn_record", UIAlchemyRecord.ShowUI);
        SetText("notice", $"[FFE5C4]{Text("alchemy_1")}[-]\n[u][057000]{Text("alchemy_10")}[-]");
        xSubObject("notice").SetListener(() =>
        {
            CloseUI();
            UIWorldMap.Show(null);
        });
    }

    protected override void Draw()
    {
        ShowSlots();
        UpdateUI();
    }

    private void ShowSlots()
    {
        // Slot numbers start at 1 and are also the names of the chests in the template.
        for (var slotNumber = 1; slotNumber <= 3; slotNumber++)
            ShowSlot(xSubObject($"slots/{slotNumber}"), slotNumber, City.GetAlchemyData().Level(slotNumber)
                ?? JsonTree.Empty);
    }

    private void ShowSlot(SceneObject chest, int slotNumber, JsonTree slot)
    {
        var id = slot.GetString("id");
        var secondsLeft = slot.GetInt("end_time") - Now;
        var isAnyConverting = City.GetOnChangeAlchemyData() is not null;
        var isStarted = slot.GetInt("end_time") > 0;
        var conversionSeconds = EssenceRow(id).GetInt("change_time");
        // At most one of these is true, and none for an empty chest. An essence with an end time
        // of 0 is waiting; with Now + 30 it is running, and with Now it is ready.
        var (isWaiting, isRunning, isReady) =
            (id.Length > 0 && !isStarted, isStarted && secondsLeft > 0, isStarted && secondsLeft <= 0);
        var countdown = chest.GetWidget<XCountdown>("countdown");
        chest.GetWidget<Picture>("bg").Texture =
            ResourceManager.LoadTexture("texture/ui_big/lianjinbaoxiang_" + (isStarted ? "guanbi" : "dakai"));
        // A waiting essence is hidden while City.IsCanGetAlchemy() is true; a finished one is
        // shown regardless.
        chest.SetActive("essence", isReady || (isWaiting && !City.IsCanGetAlchemy()));
        chest.SetActive("arrow", isReady || !isAnyConverting);
        chest.SetActive("glow", isStarted);
        chest.SetActive("timeIcon", isWaiting);
        chest.SetActive("TimeProcess", isRunning);
        chest.GetWidget<Sprite>("essence").SetSpriteName(Items.GetItemCfg(id)?.GetString("iconName"));
        chest.SetText("tip", id.Length == 0 ? "" : Text(isReady ? "word_receive" : "item_name_" + id));
        // Every redraw reuses the same widget, so a countdown from the previous state has to stop
        // before the text is set.
        countdown.StopCountDown();
        chest.SetText("countdown", isWaiting ? NumberFormat.Duration(conversionSeconds) : "");
        if (isRunning)
        {
            // When the time is up, UpdateUI draws the chest again, now as ready.
            countdown.StartCountdown(secondsLeft, UpdateUI);
            chest.GetWidget<XProgressSlideBar>("TimeProcess").StartProgress(secondsLeft, conversionSeconds, true);
        }
        // The last case covers both waiting and running essences.
        chest.SetListener(id.Length == 0 ? static () => ShowMessage("alchemy_1")
            : isReady ? () => City.GetAlchemy(slotNumber, UpdateUI)
            : () => UIAlchemyDetail.Show($"{slotNumber}", slot, isAnyConverting));
    }
}
