namespace Movra.Game;

/// <summary>
/// The screen over a conquest battle. It shows the camps' soldiers, the strength of each side, the die for the start
/// buff, and hints for new players.
/// </summary>
public class UICTO : PlayerScreen
{
    public const string Screen = "CTOUI";

    private const float RollSeconds = 1.2f;
    private const float HintSeconds = 1.4f;

    private readonly List<(BuildInfo Camp, SceneObject Sign, Label Count, Sprite[] Slots)> m_campSigns = [];
    private Sprite[] m_strengthBars = [];
    private (BuildInfo From, BuildInfo To)? m_hint;

    public UICTO() => (uiType, modal, startsAtOnce) = (UI_TYPE.FULL_SCREEN, MODAL_TYPE.NONE, true);

    private static CTOController ctoCtrl => Player.GetCTOController();

    private static CityMapMgr Map => CityMapMgr.Instance!;

    public static void Show() => UIMgr.instance.ShowUI(Screen);

    public override void OnEscape() => CTOState.Leave();

    protected override void OnStart()
    {
        base.OnStart();
        m_strengthBars = [.. Enumerable.Range(1, 4).Select(side => xWidget<Sprite>($"c{side}"))];
        OnTap("btnTips", UICTOBattleTips.Show);
        OnTap("btnLeave", AskToLeave);
        xSubObject("btnAd").SetDoubleClikListener(static _ => Map.AdBg());
        GlobalManager.instance.eventService.SetEventListener(CommonEventName.CTORandomEventAni, this,
            _ => StartRoutine(RollDie()));
    }

    protected override void Draw()
    {
        SetActive("showBuff", false);
        SetText("level", $"{Text("word_ChapterDetail")} {Map.Level}");
        var signs = xSubObject("Builds");
        signs.DestroyAllChildren();
        m_campSigns.Clear();
        foreach (var camp in Map.builds)
        {
            var sign = xSubObject("buildUI").Clone(signs);
            sign.Name = $"camp{camp.id}";
            sign.SetActive(true);
            m_campSigns.Add((camp, sign, sign.GetWidget<Label>("numTxt"),
                [.. sign.Need("linePoint").GetComponentsInChildren<Sprite>()]));
        }
        StartSmartUpdate();
        SmartUpdate();
    }

    protected override void SmartUpdate()
    {
        if (CityMapMgr.Instance is null)
            return;
        foreach (var (camp, sign, count, slots) in m_campSigns)
        {
            sign.SetPosition(ToScreenPosition(camp.Position + new Vector3(0, camp.Height, 0)));
            count.Text = camp.IsMax() ? "MAX" : $"{camp.curNum}";
            for (var i = 0; i < slots.Length; i++)
            {
                slots[i].Object.SetActive(i < camp.maxLine);
                (slots[i].Image, slots[i].Color) =
                    (camp.GetTypeImg(), i < camp.lines.Count ? EnumCTO.ColorOf(camp.CampType) : Color.White);
            }
        }
        DrawStrengths();
        // A tutorial hides the leave button during the battle. The button returns when the battle ends, so that the
        // player can leave even if the result gets lost.
        SetActive("btnLeave", !TaskController.isGuiding || Map.State == CityMapMgr.STATE.End);
        m_hint = Map.State == CityMapMgr.STATE.Playing && Map.Level == 1 ? FindHint() : null;
        SetActive("arrow", m_hint is not null);
    }

    protected override void OnRenderFrameUpdate()
    {
        base.OnRenderFrameUpdate();
        if (m_hint is var (from, to) && from != null)
            xSubObject("arrow").SetPosition(
                ToScreenPosition(Vector3.Lerp(from.Position, to.Position, (float)(Time.Now / HintSeconds % 1))));
    }

    private static Vector3 ToScreenPosition(Vector3 point) =>
        GlobalManager.uiCamera.ViewportToWorld(Map.camera.WorldToViewport(point)) with { Z = 0 };

    /// <summary>Returns the two camps that a new player should connect next, or null if he needs no hint.</summary>
    private static (BuildInfo, BuildInfo)? FindHint()
    {
        var (enemy, middle, own) = (Map.builds[0], Map.builds[1], Map.builds[2]);
        Map.guiding &= own.lines.Count == 0;
        return Map.guiding ? (own, middle) : middle.IsMax() && !middle.HasConnect(enemy) ? (middle, enemy) : null;
    }

    private void DrawStrengths()
    {
        SetActive("LevelInfo", Map.State != CityMapMgr.STATE.End);
        xWidget<Widget>("Builds").Alpha = Map.State != CityMapMgr.STATE.End ? 1 : 0;
        var strengths = Map.GetCampLv();
        var maxWidth = xWidget<Sprite>("bg").Width - 8;
        for (var side = 1; side < strengths.Length; side++)
        {
            var bar = m_strengthBars[side - 1];
            bar.Object.SetActive(strengths[side] > 0);
            (bar.Width, bar.Color) = (maxWidth * strengths[side] / Math.Max(1, strengths[0]), EnumCTO.colorArr[side]);
        }
    }

    private void AskToLeave()
    {
        var resume = Map.PauseBattle();
        UILevelExit.Show(answer =>
        {
            if (!answer.GetBool("exit"))
            {
                resume();
                return;
            }
            if (Map.State != CityMapMgr.STATE.End)
                ctoCtrl.AddFailTimes(Map.Level);
            CTOState.Leave();
        });
    }

    private IEnumerator RollDie()
    {
        var dieSprite = xWidget<Sprite>("saizi");
        var isUp = ctoCtrl.initBuff == CTOController.InitBuff.up;
        dieSprite.Color =
            Color.Lerp(EnumCTO.ColorOf(isUp ? EnumCTO.CampType.Blue : EnumCTO.CampType.Red), Color.White, 0.5f);
        SetActive("showBuff", true);
        yield return Tween.Value(0, 1, RollSeconds, progress =>
        {
            dieSprite.Transform.LocalEulerAngles = new Vector3(0, 0, 720 * progress);
            dieSprite.Image = $"conquest_die_{(ctoCtrl.buffNum - 1 + (int)(12 * progress)) % 6 + 1}";
        }, Object).Ease(Easing.EaseOut);
        ShowMessage(Text(isUp ? "ourside_build" : "enemy_build", ctoCtrl.buffNum));
        yield return Wait.Seconds(1);
        SetActive("showBuff", false);
        yield return Wait.Until(static () =>
            !UIMgr.instance.IsUIActive("LevelExitUI") && !UIMgr.instance.IsUIActive("CTOBattleTipsUI"));
        GlobalManager.instance.eventService.FireEvent(CommonEventName.CTORandomEvent, JsonTree.Empty);
        Map.State = CityMapMgr.STATE.Playing;
    }
}
