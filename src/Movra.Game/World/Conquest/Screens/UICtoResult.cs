namespace Movra.Game;

/// <summary>Shows the result and rewards of a conquest level, with buttons to play on or leave.</summary>
public class UICtoResult : PlayerScreen
{
    private const int MinFailuresForHelp = 3;

    private static CTOController ctoCrl => Player.GetCTOController();

    public static void Show(int lv, bool isWin) =>
        UIMgr.instance.ShowUI("CtoResultUI", JsonTree.Create("lv", lv, "isWin", isWin));

    public override void OnEscape() => Exit();

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btnNext", () => Play(CTOController.InitBuff.normal));
        OnTap("btnReset", () => Play(CTOController.InitBuff.normal));
        OnTap("btnUp", () => Play(CTOController.InitBuff.up));
        OnTap("btnDown", () => Play(CTOController.InitBuff.down));
        OnTap("btnExit", Exit);
    }

    protected override void Draw()
    {
        var lv = Args.GetInt("lv");
        var isWin = Args.GetBool("isWin");
        var guide = GlobalManager.instance.guideMgr;
        guide.TriggerGuide("BattleEnd", $"{ctoCrl.CurLevel}");
        EnumCTO.PlaySound(isWin ? "win" : "lose");
        SetText("level", $"{Text("word_ChapterDetail")} {lv}");
        SetActive("winInfo", isWin);
        SetActive("prize", isWin);
        SetActive("btnNext", isWin && ConfigManager.GetConfig("city_level", ctoCrl.CurLevel) is not null);
        SetActive("lose", !isWin);
        SetActive("btnReset", !isWin);
        SetActive("Random", !isWin && ctoCrl.GetFailTimes(lv) >= MinFailuresForHelp);

        var row = ConfigManager.GetConfig("city_pass_reward", lv) ?? JsonTree.Empty;
        var items = row.GetSubJsonTree("reward") ?? JsonTree.Empty;
        var rewards = items.GetKeys().Select(id => (Id: id, Count: items.GetInt(id)))
            .Prepend((Id: "EXP_L", Count: row.GetInt("lord_exp")));
        xWidget<XList>("rewardList").Fill(rewards.Where(static reward => reward.Count > 0),
            static (box, reward) => box.Need<XZubViewBox>().SetItem(reward.Id, reward.Count, true, true));

        GuideActionManager.ForceAddClickRect("btn_battle_confirm", xSubObject("btnExit"));
        guide.TriggerGuide("RegisteredControl", "btn_battle_confirm");
    }

    private void Play(CTOController.InitBuff buff)
    {
        if (!ctoCrl.CheckLevel())
            return;
        CloseUI();
        GlobalManager.instance.currentCTOState?.OpenLevel(buff);
    }

    private void Exit()
    {
        CloseUI();
        CTOState.Leave();
    }
}
