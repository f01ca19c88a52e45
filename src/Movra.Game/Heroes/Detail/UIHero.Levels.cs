namespace Movra.Game;

// Buys levels for the hero. A click on the upgrade button usually buys one level. Holding the button previews further
// levels, and releasing it buys them together.
public partial class UIHero
{
    /// <summary>The time for which the upgrade button must be held before levels are previewed.</summary>
    private const float lv_up_star_time = 0.5f;

    /// <summary>The time between two previewed levels while the button is held.</summary>
    private const float lv_up_once_time = 0.3f;

    private const int QuickClicksUntilHint = 3;

    /// <summary>The timestamp until which another click counts as a quick one.</summary>
    private int next_button_down_time;
    private int click_count;

    /// <summary>Identifies the current press of the upgrade button; null while the button isn't held.</summary>
    private object? m_currentPress;

    /// <summary>
    /// The level that the next click raises the hero to if a guide has asked for several levels at once; otherwise 0.
    /// </summary>
    [NotInTemplate]
    public int force_up_lv { get; set; }

    private bool IsInMagicDoor => Player.GetMagicDoorController().CheckHeroIsInLan(m_hero_id) > 0;

    private XHeroCostStrip CostStrip => xWidget<XHeroCostStrip>("conditionG");

    public void Uplv(int lv, UIEventCallback? cb) => Heroes.HeroUpLv(m_hero_id, lv, reply =>
    {
        if (this == null || !IsActive())
            return;
        UpdateData();
        PlayLevelUpEffects();
        UpdateGrowth(use_xcount: true);
        cb?.Invoke(reply);
    });

    public void HoldOnUpLv(bool pressed)
    {
        m_currentPress = pressed ? new object() : null;
        if (m_currentPress is not null)
            StartRoutine(PreviewLevelsWhilePressed(m_currentPress));
    }

    private void UpdateButtons()
    {
        if (m_heroIsLock)
            return;
        var level = m_hero.GetInt("lv");
        var isMaxLevel = !IsInMagicDoor && level == Heroes.GetHeroMaxGradeQualityStarLevel(m_hero);
        CostStrip.ShowCost(isMaxLevel ? default : HeroController.GetHeroNextLvUpCondition(level));
        xWidget<Widget>("UpgradeBtn").SetGrey(IsInMagicDoor || isMaxLevel);
        xButton("UpgradeBtn").SetTextKey(isMaxLevel ? "word_maxLevel" : "word_upgrade");
    }

    private void OnUpgradeClick()
    {
        if (IsInMagicDoor)
            ShowMessage("msg_magicGate_tips_5");
        if (!Heroes.HeroCanUpLV(m_hero, true))
            return;
        SuggestHoldingButton();
        var level = m_hero.GetInt("lv");
        var target = Math.Max(level + 1, force_up_lv);
        force_up_lv = 0;
        if (SkillsToConfirm(level, target) is { } skills)
            UIHeroUpLvTip.Show(m_hero_id, skills, _ => Uplv(target, null));
        else
            Uplv(target, null);
        ShowUpgradeArrow(false);
    }

    private void SuggestHoldingButton()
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
    /// Returns the skills that would rise with the levels, so that the player can confirm. Returns null if no
    /// confirmation is needed: no skill rises, or the levels cost no dust.
    /// </summary>
    private List<JsonTree>? SkillsToConfirm(int from, int to) => HeroController.GetHeroLvUpCondition(from, to).Dust >= 1
        && Player.GetSkillController().GetHeroLvCanUnLockSkillIdLvs(m_hero, to) is { Count: > 0 } skills
            ? skills
            : null;

    private IEnumerator PreviewLevelsWhilePressed(object press)
    {
        yield return Wait.RealSeconds(lv_up_star_time);
        if (m_currentPress != press || IsInMagicDoor)
            yield break;
        var id = m_hero_id;
        var startLevel = m_hero.GetInt("lv");
        var level = startLevel;
        List<JsonTree>? skills = null;
        while (true)
        {
            var cost = HeroController.GetHeroLvUpCondition(startLevel, level + 1);
            var canContinue = Heroes.CheckHeroCanUpLV(m_hero, level, cost, true)
                && (skills = SkillsToConfirm(startLevel, level + 1)) is null;
            if (level > startLevel || !canContinue)
                PointerEvents.Current.ConsumePress();
            if (!canContinue)
                break;
            PreviewLevel(level, cost);
            yield return Wait.RealSeconds(lv_up_once_time);
            if (id != m_hero_id)
                yield break;
            if (m_currentPress != press)
                break;
            level++;
        }

        if (level == startLevel)
            ConfirmSkills();
        else
            Uplv(level, _ => ConfirmSkills());
        // Removes the previewed levels from the screen if the server has refused them.
        yield return Wait.Until(static () => !GlobalManager.requestMgr.isBusy);
        if (m_hero.GetInt("lv") != Heroes.GetHeroServerDataByID(m_hero_id)?.GetInt("lv"))
            UpdateUI();

        void ConfirmSkills()
        {
            if (skills is not null)
                UIHeroUpLvTip.Show(id, skills, _ => Uplv(level + 1, null));
        }
    }

    private void PreviewLevel(int level, HeroLevelCost cost)
    {
        m_hero["lv"] = level;
        UpdateAttritube(use_xcount: true);
        CostStrip.ShowCost(cost);
        // Skips the rising texts while earlier ones are still visible, because levels change faster than the texts
        // rise.
        if (!UIMgr.instance.IsUIActive("FlowListUI"))
            HeroController.FlowPropChange(PropertiesAt(level), PropertiesAt(level + 1));
        PlayLevelUpEffects();

        JsonTree? PropertiesAt(int lv) =>
            HeroController.GetHeroProp(m_hero, lv, m_hero.GetInt("star", 1), m_hero.GetInt("quality", 1))
                .GetSubJsonTree("n_cp");
    }

    private void PlayLevelUpEffects()
    {
        Figure.PlayFX("ui/ui_fx_levelUp", 3, Vector3.Zero, new Vector3(1.2f));
        UIMgr.instance.PlaySound("sound/building_UP_public", "Voice_Building_Task2");
    }
}
