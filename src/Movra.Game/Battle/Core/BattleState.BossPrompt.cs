namespace Movra.Game;

// A campaign's boss is announced once the player's team has come near him.
public abstract partial class BattleState
{
    private const float BossCheckInterval = 0.3f;

    private SceneObject? m_boss;
    private float m_bossAppearPromptNextCheckTime;

    private void PrepareBossAppearPrompt()
    {
        m_bossAppearPromptNextCheckTime = 0;
        m_boss = name == "mainline" && !BattleMgr.instance.isNoGraphics
            ? bPlayerFormation?.FirstOrDefault(static unit => unit.GetPropController().GetString("monster_type") == "boss")
            : null;
    }

    private void CheckShowBossAppearPrompt()
    {
        if (m_boss == null || GetTime() < m_bossAppearPromptNextCheckTime)
            return;
        m_bossAppearPromptNextCheckTime = GetTime() + BossCheckInterval;
        if (aPlayerFormation!.GetFrontHero() is not { } front || GridManager.instance.GetGridZDistance(m_boss.GetPosition(), front.GetPosition())
            > ConfigManager.misc.GetInt("boss_appear_prompt_dict"))
            return;
        m_boss = null;
        UIMgr.instance.ShowUI("BossAppearPromptUI");
    }
}
