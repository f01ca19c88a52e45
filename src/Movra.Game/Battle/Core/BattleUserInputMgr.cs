namespace Movra.Game;

/// <summary>
/// Records the player's actions with the number of their battle step, and carries them out at the beginning of that
/// step. Given recorded actions, a battle takes the same course again.
/// </summary>
public sealed class BattleUserInputMgr
{
    /// <summary>The steps for which actions are recorded.</summary>
    private readonly HashSet<int> m_steps = [];

    private JsonTree m_setAutoUseActiveSkillActions = new();
    private JsonTree m_manualUseSkillActions = new();
    private JsonTree m_battleTimeScaleActions = new();

    public JsonTree userInput { get; private set; } = new();

    private static bool IsRecording => !GlobalManager.instance.isPlaybackBattle;

    public void Init(JsonTree? record)
    {
        userInput = record ?? new JsonTree();
        m_steps.Clear();
        m_setAutoUseActiveSkillActions = LoadActions("auto_use_skill");
        m_manualUseSkillActions = LoadActions("use_skill");
        m_battleTimeScaleActions = LoadActions("battle_scale");
    }

    public void ManualUseSkill(int frameCount, string heroID)
    {
        if (!IsRecording)
            return;
        var key = RecordStep(frameCount);
        m_manualUseSkillActions.SetStringList(key, [.. m_manualUseSkillActions.GetStringList(key), heroID]);
    }

    public void SetAutoUseActiveSkill(int frameCount, bool on)
    {
        if (IsRecording)
            m_setAutoUseActiveSkillActions.SetBool(RecordStep(frameCount), on);
    }

    public void SetBattleTimeScale(int frameCount, float scale)
    {
        if (IsRecording)
            m_battleTimeScaleActions.SetFloat(RecordStep(frameCount), scale);
    }

    /// <summary>Carries out the actions recorded for a step.</summary>
    public void Update(int frameCount, FormationController? sideA)
    {
        if (sideA == null || !m_steps.Contains(frameCount))
            return;
        var key = GetStepKey(frameCount);
        if (m_manualUseSkillActions.GetStringList(key) is { Count: > 0 } casters)
            foreach (var unit in sideA.ToList())
                if (!unit.IsNullOrDead() && casters.Contains(unit.GetPropController().GetString("id")))
                    unit.GetActiveSkillController().UseActiveSkill();
        if (m_setAutoUseActiveSkillActions.HaveOwnValue(key))
        {
            sideA.SetTeamAutoUseActiveSkill(m_setAutoUseActiveSkillActions.GetBool(key));
            UIMgr.instance.eventService.FireEvent("auto_use_active_change", JsonTree.Empty);
        }
        // Ignores a speed of 0, which would stop the battle for ever.
        if (m_battleTimeScaleActions.GetFloat(key) is var speed and > 0)
        {
            Time.Scale = speed;
            UIMgr.instance.eventService.FireEvent("time_scale_change", JsonTree.Empty);
        }
    }

    // Adds 1, because the recorded step numbers start at 1.
    private static string GetStepKey(int frameCount) => (frameCount + 1).ToString(CultureInfo.InvariantCulture);

    private string RecordStep(int frameCount)
    {
        m_steps.Add(frameCount);
        return GetStepKey(frameCount);
    }

    private JsonTree LoadActions(string key)
    {
        if (userInput.GetSubJsonTree(key) is not { } actions)
            userInput[key] = actions = new JsonTree();
        foreach (var step in actions.GetKeys())
            if (int.TryParse(step, CultureInfo.InvariantCulture, out var stepNumber))
                m_steps.Add(stepNumber - 1);
        return actions;
    }
}
