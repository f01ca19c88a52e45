namespace Movra.Game;

/// <summary>
/// Controls that are shown on top of a battle or replay: the portraits of both sides, the time, the heroes of side A
/// and the pause button.
/// </summary>
public abstract class CombatHud : XUI
{
    private const int MaxButtons = 7, TapsToReveal = 5;
    private const float CameraTurnDegrees = -30;

    private static int s_revealTapCount;

    protected CombatHud() =>
        (uiType, isNeedGoBack, m_clickThrough, startsAtOnce) = (UI_TYPE.FULL_SCREEN, true, true, true);

    protected List<XActiveSkillButtonNew> m_skillBtnList { get; } = [];

    /// <summary>
    /// Whether both sides are led by lords. Otherwise side B consists of the monsters of a campaign level.
    /// </summary>
    protected abstract bool m_isPVPMode { get; }

    protected static BattleState Battle => GlobalManager.instance.currentBattleState!;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        xSubObject("controls").SetActive(true);
        var (ownUnits, opponentUnits) =
            (Battle.aPlayerFormation?.ToList() ?? [], Battle.bPlayerFormation?.ToList() ?? []);
        UpdateSkillBtn(ownUnits);
        UpdatePortrait("a_player_head", Battle.aPlayer, ownUnits);
        UpdatePortrait("b_player_head", Battle.bPlayer, opponentUnits);
        xSubObject("Time").SetActive(Battle.maxBattleTime >= 1);
        var countdown = xWidget<XBattleTimeCountDown>("Time/MaxTime");
        countdown.flash = true;
        countdown.StartCountdown(XCountdown.MODE.M_S);
    }

    public override void OnEscape() => UIBattlePause.Show();

    protected override void OnStart()
    {
        base.OnStart();
        var rotateButton = xSubObject("btn_screen_rotate");
        rotateButton.SetActive(s_revealTapCount >= TapsToReveal);
        rotateButton.SetListener(static () => UIMgr.instance.SetScreenOrientation(!UIMgr.instance.IsLandscape));
        xSubObject("btn_show_screen_rotate")
            .SetListener(() => rotateButton.SetActive(++s_revealTapCount >= TapsToReveal), "NULL");
        xButton("btn_rotate_camera").SetListener(
            static () =>
                (GlobalManager.cameraController.current_state as CameraFollowFormationState)?.TransformYaw(
                    CameraTurnDegrees));
        xButton("PauseBtn").SetListener(UIBattlePause.Show);
        UIMgr.instance.eventService.SetEventListener("time_scale_change", this, _ => UpdateSpeedBtn(Time.Scale));
        // Hides the controls at the end, so that nothing covers the winners and the result.
        UIMgr.instance.eventService.SetEventListener("battle_over", this, _ => xSubObject("controls").SetActive(false));
    }

    protected virtual void UpdateSpeedBtn(float speed) => xWidget<Sprite>("TimeScale/speed").SetSpriteName(
        speed == GameValue.Time_Scale_3 ? "btn_x3" : speed == GameValue.Time_Scale_2 ? "btn_x2" : "btn_x1");

    protected virtual void SetUpButton(XActiveSkillButtonNew button, SceneObject unit)
    {
    }

    private static float MaxHpOf(SceneObject unit) => unit.FindCombatController()?.GetMaxHP() ?? 1;

    private void UpdateSkillBtn(List<SceneObject> units)
    {
        var list = xWidget<XList>("SkillBtnList");
        list.Clear();
        m_skillBtnList.Clear();
        foreach (var unit in units.Where(static unit => !unit.GetPropController().GetBool("is_tower"))
            .Take(MaxButtons))
        {
            var button = list.AddElement(layout: true)!.Object.Need<XActiveSkillButtonNew>();
            button.SetUnit(unit);
            m_skillBtnList.Add(button);
            SetUpButton(button, unit);
        }
    }

    private void UpdatePortrait(string portraitName, SceneObject? side, List<SceneObject> units)
    {
        var portrait = xWidget<XActiveSkillButton>(portraitName);
        var lord = side?.GetPropController()!.m_jsonTree ?? JsonTree.Empty;
        var monster = side == Battle.bPlayer && !m_isPVPMode
            ? BattleMgr.GetBestPowerMonster(units) ?? JsonTree.Empty
            : null;
        var isOwn = GlobalManager.main_actor != null
            && lord.GetString("uid") == GlobalManager.main_actor.GetMainActorController().uid;
        portrait.SetIcon(monster?.GetString("icon") ?? (isOwn
            ? GlobalManager.main_actor!.GetMainActorController().lordAvatar
            : MainActorController.GetHeadSpriteName2(lord.GetString("head"))));
        portrait.SetText(monster is not null ? Localization.Get(monster.GetString("name"))
            : lord.GetBool("isnpc") ? Localization.Get("Arena_NPC_6")
            : Markup.Escape(lord.GetString("name")));

        // Remembers the health of every unit, because dead units are soon destroyed.
        var (maxHealth, health) = (units.Sum(MaxHpOf), units.ConvertAll(MaxHpOf));
        portrait.SetRageBar(maxHealth > 0 ? 1 : 0, false);
        foreach (var (i, unit) in units.Index())
            unit.GetPropController().SetPropertyChangeEventListener("hp", this, e =>
            {
                if (unit.IsCaptive())
                    return;
                health[i] = XActiveSkillButtonNew.GetHealthFraction(unit, e) * MaxHpOf(unit);
                portrait.SetRageBar(maxHealth > 0 ? Math.Min(1, health.Sum() / maxHealth) : 0);
            });
    }
}
