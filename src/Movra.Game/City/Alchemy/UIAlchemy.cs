namespace Movra.Game;

/// <summary>
/// Shows the alchemist's three chests. Each is empty, holds an essence that waits, converts one, or is finished.
/// </summary>
[RequiresChild("slots", typeof(Widget))]
public class UIAlchemy : PlayerScreen
{
    private const string Feature = "B29";

    public UIAlchemy() => isNeedGoBack = true;

    public static void Show()
    {
        var features = Player.GetFeatureController();
        if (features.CheckFeatureIsUnlock(Feature))
            UIMgr.instance.ShowUI("AlchemyUI");
        else
            ShowMessage(features.GetUnlockTip(Feature));
    }

    [Callable]
    public void UpdateUI() => City.GetAlchemyView(WhileOpen(_ => ShowSlots()));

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
        for (var number = 1; number <= 3; number++)
            ShowSlot(xSubObject($"slots/{number}"), number, City.GetAlchemyData().Level(number) ?? JsonTree.Empty);
    }

    private void ShowSlot(SceneObject chest, int number, JsonTree slot)
    {
        var id = slot.GetString("id");
        var secondsLeft = slot.GetInt("end_time") - Now;
        var isBusy = City.GetOnChangeAlchemyData() is not null;
        var isStarted = slot.GetInt("end_time") > 0;
        var time = EssenceRow(id).GetInt("change_time");
        var (isWaiting, isRunning, isReady) =
            (id.Length > 0 && !isStarted, isStarted && secondsLeft > 0, isStarted && secondsLeft <= 0);
        var countdown = chest.GetWidget<XCountdown>("countdown");
        chest.GetWidget<Picture>("bg").Texture =
            ResourceManager.LoadTexture("texture/ui_big/lianjinbaoxiang_" + (isStarted ? "guanbi" : "dakai"));
        chest.SetActive("essence", isReady || (isWaiting && !City.IsCanGetAlchemy()));
        chest.SetActive("arrow", isReady || !isBusy);
        chest.SetActive("glow", isStarted);
        chest.SetActive("timeIcon", isWaiting);
        chest.SetActive("TimeProcess", isRunning);
        chest.GetWidget<Sprite>("essence").SetSpriteName(Items.GetItemCfg(id)?.GetString("iconName"));
        chest.SetText("tip", id.Length == 0 ? "" : Text(isReady ? "word_receive" : "item_name_" + id));
        countdown.StopCountDown();
        chest.SetText("countdown", isWaiting ? NumberFormat.Duration(time) : "");
        if (isRunning)
        {
            countdown.StartCountdown(secondsLeft, UpdateUI);
            chest.GetWidget<XProgressSlideBar>("TimeProcess").StartProgress(secondsLeft, time, true);
        }
        chest.SetListener(id.Length == 0 ? static () => ShowMessage("alchemy_1")
            : isReady ? () => City.GetAlchemy(number, UpdateUI)
            : () => UIAlchemyDetail.Show($"{number}", slot, isBusy));
    }
}
