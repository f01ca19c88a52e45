namespace Movra.Game;

// A click buys a level. While the button is held the levels are only shown, and bought together at the end.
public partial class UIHero
{
    private const float lv_up_star_time = 0.5f;
    private const float lv_up_once_time = 0.3f;
    private const int QuickClicksUntilHint = 3;

    private int next_button_down_time;
    private int click_count;

    /// <summary>Stands for the press that is going on.</summary>
    private object? m_hold;

    /// <summary>The level that the next click leads to, where a guide wants more than one.</summary>
    [NotInTemplate]
    public int force_up_lv { get; set; }

    private bool IsInLane => Player.GetMagicDoorController().CheckHeroIsInLan(m_hero_id) > 0;

    private XHeroCostStrip Costs => xWidget<XHeroCostStrip>("conditionG");

    public void Uplv(int lv, UIEventCallback? cb) => Heroes.HeroUpLv(m_hero_id, lv, reply =>
    {
        if (this == null || !IsActive())
            return;
        UpdateData();
        Celebrate();
        UpdateGrowth(use_xcount: true);
        cb?.Invoke(reply);
    });

    public void HoldOnUpLv(bool pressed)
    {
        m_hold = pressed ? new object() : null;
        if (m_hold is not null)
            StartRoutine(HoldOn(m_hold));
    }

    private void UpdateButtons()
    {
        if (m_heroIsLock)
            return;
        var level = m_hero.GetInt("lv");
        var isAtEnd = !IsInLane && level == Heroes.GetHeroMaxGradeQualityStarLevel(m_hero);
        Costs.ShowCost(isAtEnd ? default : HeroController.GetHeroNextLvUpCondition(level));
        xWidget<Widget>("UpgradeBtn").SetGrey(IsInLane || isAtEnd);
        xButton("UpgradeBtn").SetTextKey(isAtEnd ? "word_maxLevel" : "word_upgrade");
    }

    private void OnUpgradeClick()
    {
        if (IsInLane)
            ShowMessage("msg_magicGate_tips_5");
        if (!Heroes.HeroCanUpLV(m_hero, true))
            return;
        HintAtHolding();
        var level = m_hero.GetInt("lv");
        var target = Math.Max(level + 1, force_up_lv);
        force_up_lv = 0;
        if (SkillsToConfirm(level, target) is { } skills)
            UIHeroUpLvTip.Show(m_hero_id, skills, _ => Uplv(target, null));
        else
            Uplv(target, null);
        ShowUpgradeArrow(false);
    }

    private void HintAtHolding()
    {
        var now = TimeMgr.instance.GetTimeStamp();
        if (now > next_button_down_time)
        {
            next_button_down_time = now + 1;
        }
        else if (++click_count > QuickClicksUntilHint)
        {
            click_count = 0;
            ShowMessage("levelup_tips1");
        }
    }

    /// <summary>
    /// The skills that rise with a level for which dust is spent; null when the player needn't be asked.
    /// </summary>
    private List<JsonTree>? SkillsToConfirm(int from, int to) => HeroController.GetHeroLvUpCondition(from, to).Dust >= 1
        && Player.GetSkillController().GetHeroLvCanUnLockSkillIdLvs(m_hero, to) is { Count: > 0 } skills
            ? skills
            : null;

    private IEnumerator HoldOn(object hold)
    {
        yield return Wait.RealSeconds(lv_up_star_time);
        if (m_hold != hold || IsInLane)
            yield break;
        var id = m_hero_id;
        var first = m_hero.GetInt("lv");
        var level = first;
        List<JsonTree>? skills = null;
        while (true)
        {
            var cost = HeroController.GetHeroLvUpCondition(first, level + 1);
            var goesOn = Heroes.CheckHeroCanUpLV(m_hero, level, cost, true)
                && (skills = SkillsToConfirm(first, level + 1)) is null;
            if (level > first || !goesOn)
                PointerEvents.Current.ConsumePress();
            if (!goesOn)
                break;
            PreviewLevel(level, cost);
            yield return Wait.RealSeconds(lv_up_once_time);
            if (id != m_hero_id)
                yield break;
            if (m_hold != hold)
                break;
            level++;
        }

        if (level == first)
            AskForSkills();
        else
            Uplv(level, _ => AskForSkills());
        // What was only shown mustn't stay when the server says no.
        yield return Wait.Until(static () => !GlobalManager.requestMgr.isBusy);
        if (m_hero.GetInt("lv") != Heroes.GetHeroServerDataByID(m_hero_id)?.GetInt("lv"))
            UpdateUI();

        void AskForSkills()
        {
            if (skills is not null)
                UIHeroUpLvTip.Show(id, skills, _ => Uplv(level + 1, null));
        }
    }

    private void PreviewLevel(int level, HeroLevelCost cost)
    {
        m_hero["lv"] = level;
        UpdateAttritube(use_xcount: true);
        Costs.ShowCost(cost);
        // Levels come faster than texts rise.
        if (!UIMgr.instance.IsUIActive("FlowListUI"))
            HeroController.FlowPropChange(PropertiesAt(level), PropertiesAt(level + 1));
        Celebrate();

        JsonTree? PropertiesAt(int lv) =>
            HeroController.GetHeroProp(m_hero, lv, m_hero.GetInt("star", 1), m_hero.GetInt("quality", 1))
                .GetSubJsonTree("n_cp");
    }

    private void Celebrate()
    {
        Figure.PlayFX("ui/ui_fx_levelUp", 3, Vector3.Zero, new Vector3(1.2f));
        UIMgr.instance.PlaySound("sound/building_UP_public", "Voice_Building_Task2");
    }
}
