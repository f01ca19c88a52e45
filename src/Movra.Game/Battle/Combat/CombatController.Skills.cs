namespace Movra.Game;

// Manages the unit's skills: which ones the unit has, which one is next and which are forbidden.
public sealed partial class CombatController
{
    private static readonly Dictionary<string, Func<CombatController, string, SkillObject>> s_createFuncs = new()
    {
        ["action"] = static (ctrl, id) => new ActionSkillObject(ctrl, id),
        ["hp_condition_action"] = static (ctrl, id) => new HpConditionActionSkillObject(ctrl, id),
        ["state"] = static (ctrl, id) => new StateSkillObject(ctrl, id),
        ["hp_condition_state"] = static (ctrl, id) => new HpConditionStateSkillObject(ctrl, id),
        ["take_soul_condition_action"] = static (ctrl, id) => new TakeSoulSkillObject(ctrl, id),
    };

    private readonly SortedList<string, SkillObject> m_skillObjects = new(StringComparer.Ordinal);
    private readonly List<string> m_usableSkillIDList = [];
    private readonly List<string> m_bvrSkillIDList = [];
    private readonly HashSet<SKILL_ATTRIBUTE> m_forbidSkillAttr = [];
    private readonly HashSet<SKILL_TYPE> m_forbidSkillType = [];
    private int m_skillIDListIndex;

    /// <summary>
    /// The unit's skills by id. Each entry holds this unit's values, such as the skill's level. All other values come
    /// from the skill's row in the table "skill".
    /// </summary>
    public JsonTree m_skills { get; private set; } = new();

    public static bool IsConditionType(string type) => s_createFuncs.ContainsKey(type);

    public static bool IsBvrSkill(JsonTree skill) => skill.GetBool("is_bvr_skill");

    public JsonTree? GetSkillProp(string skillID)
    {
        if (m_skills[skillID] is JsonTree entry)
            return entry;
        GlobalManager.LogError("fail to find skill, skillID:" + skillID);
        return null;
    }

    public SkillObject? GetSkillObject(string skillID) => m_skillObjects.GetValueOrDefault(skillID);

    public JsonTree? GetSkillPropByIndex(int index) => m_skills.Values.ElementAtOrDefault(index) as JsonTree;

    public SkillObject? GetSkillObjectByIndex(int index) =>
        GetSkillObject(GetSkillPropByIndex(index)?.GetString("id") ?? "");

    public int GetSkillCount(bool includingNotActivated = false) =>
        m_skills.Values.OfType<JsonTree>().Count(entry => includingNotActivated || entry.GetBool("usable", true));

    public int GetSkillIndex(string skillID) => m_usableSkillIDList.IndexOf(skillID);

    public SKILL_ATTRIBUTE GetSkillAttributeType(string skillID) =>
        (SKILL_ATTRIBUTE)(GetSkillProp(skillID)?.GetInt("skill_attr") ?? 0);

    public SKILL_TYPE GetSkillType(string skillID) => (SKILL_TYPE)(GetSkillProp(skillID)?.GetInt("skill_type") ?? 0);

    public bool IsCanUseSkill(string skillID) => GetSkillObject(skillID)?.IsCanUse() == true;

    public void ForbidSkill(SKILL_ATTRIBUTE attribute) => m_forbidSkillAttr.Add(attribute);

    public void UnForbidSkill(SKILL_ATTRIBUTE attribute) => m_forbidSkillAttr.Remove(attribute);

    public bool IsForbidSkill(SKILL_ATTRIBUTE attribute) => m_forbidSkillAttr.Contains(attribute);

    public void ForbidSkillByType(SKILL_TYPE type) => m_forbidSkillType.Add(type);

    public void UnForbidSkillByType(SKILL_TYPE type) => m_forbidSkillType.Remove(type);

    public bool IsForbidSkillType(SKILL_TYPE type) => m_forbidSkillType.Contains(type);

    public void InitSkillObjects()
    {
        foreach (var skill in m_skillObjects.Values)
            skill.Dispose();
        m_skillObjects.Clear();
        m_usableSkillIDList.Clear();
        m_bvrSkillIDList.Clear();
        m_skillIDListIndex = 0;
        m_skills = new JsonTree();
        if (m_propCtrl.GetSubJsonTree("skill") is not { } entries)
        {
            entries = new JsonTree();
            foreach (var (id, _) in m_propCtrl.GetSubJsonTree("skills", JsonTree.Empty))
                if (SkillController.GetSkillProp(m_propCtrl.m_jsonTree, id) is { prototype: not null } entry)
                    entries[id] = entry;
            m_propCtrl.SetSubJsonTree("skill", entries, false);
        }
        foreach (var (id, entry) in entries.Concat(m_propCtrl.GetSubJsonTree("ride_skill", JsonTree.Empty)))
            TryAddSkillEntry(id, entry as JsonTree ?? JsonTree.Empty);
        foreach (var id in m_skills.GetKeys().Order(StringComparer.Ordinal))
            if (GetSkillProp(id)!.GetBool("usable", true))
                AddUsableSkill(id);
    }

    public void ReInitSkillObjects() => InitSkillObjects();

    /// <summary>
    /// Adds a skill during a battle. Returns the skill, even if the unit already had it, or null if its table row can't
    /// be used.
    /// </summary>
    public SkillObject? CheckAddSkill(string skillID, int level) =>
        GetSkillObject(skillID)
            ?? (TryAddSkillEntry(skillID, JsonTree.Create("usable", true, "level", level))
                ? AddUsableSkill(skillID) : null);

    /// <summary>
    /// Returns the next skill that is ready, or null if there is none. Plain attacks and automatic skills take turns.
    /// </summary>
    public string? SelectSkill(SceneObject? target, out JsonTree? skillProp)
    {
        skillProp = null;
        for (var tried = 0; m_behaviorCtrl.isAutoUseSkill && tried < m_usableSkillIDList.Count; tried++)
        {
            m_skillIDListIndex %= m_usableSkillIDList.Count;
            var id = m_usableSkillIDList[m_skillIDListIndex++];
            if ((skillProp = GetSkillProp(id)) is null || IsBvrSkill(skillProp))
                continue;
            var type = (SKILL_TYPE)skillProp.GetInt("skill_type");
            if (type is SKILL_TYPE.GENERAL_SKILL or SKILL_TYPE.AUTO_SKILL)
            {
                if (IsSelectable(type) && IsCanUseSkill(id))
                    return id;
            }
            else if (!Enum.IsDefined(type))
            {
                RemoveFaultySkill(id, "skill not config the skill attr. skillID:");
            }
        }
        return null;
    }

    public string? SelectBvrSkill(float distance) => SelectBvrSkill(distance, out _);

    /// <summary>
    /// Returns the first long-range skill that is ready and suits the distance, or null if there is none.
    /// </summary>
    public string? SelectBvrSkill(float distance, out JsonTree? skillProp)
    {
        skillProp = null;
        for (var i = 0; m_behaviorCtrl.isAutoUseSkill && i < m_bvrSkillIDList.Count; i++)
        {
            var id = m_bvrSkillIDList[i];
            skillProp = GetSkillProp(id)!;
            if (!IsSelectable(GetSkillType(id)) || !IsCanUseSkill(id))
                continue;
            var range = skillProp.GetIntList("bvr_skill_distance");
            if (range.Count == 0)
                RemoveFaultySkill(m_bvrSkillIDList[i--], "skill has no bvr_skill_distance. skillID:");
            else if (distance >= range[0] && (range.Count != 2 || distance <= range[1]))
                return id;
        }
        return null;
    }

    /// <summary>Starts a skill at a target. Returns null if the skill can't start.</summary>
    public SkillObject? UseSkill(SceneObject? target, string skillID) =>
        target.IsAlive() && (GetSkillObject(skillID) ?? CreateSkillObj(skillID)) is { } skill
            && skill.Start(target.GetPosition())
            ? skill
            : null;

    public SkillObject? UseSkill(string skillID) => UseSkill(m_behaviorCtrl.refTarget, skillID);

    /// <summary>Starts a skill. If the skill needs rage, gives the unit full rage first.</summary>
    public SkillObject? ForceUseSkill(string skillID) =>
        GetSkillType(skillID) == SKILL_TYPE.ACTIVE_SKILL ? SkillShowForceUseSkill(skillID) : UseSkill(skillID);

    public SkillObject? SkillShowForceUseSkill(string skillID)
    {
        FillRage();
        return UseSkill(skillID);
    }

    public void StartStateSkill()
    {
        foreach (var skill in m_skillObjects.Values.OfType<StateSkillObject>())
            skill.Start(Vector3.Zero);
    }

    public void ResetAllActiveSkillCD()
    {
        foreach (var skill in m_skillObjects.Values.OfType<ActionSkillObject>())
            skill.ResetCD();
    }

    private bool IsSelectable(SKILL_TYPE type) => type != SKILL_TYPE.AUTO_SKILL || m_behaviorCtrl.isAutoUseAutoSkill;

    // Copies the given entry, because a battle changes its entries. The original may belong to a table, to another unit
    // or to the next battle.
    private bool TryAddSkillEntry(string id, JsonTree source)
    {
        if ((source.prototype ?? ConfigManager.GetConfig("skill", id)) is not { } row)
        {
            GlobalManager.LogError("fail to find skill, skillID:" + id);
            return false;
        }
        var entry = new JsonTree { prototype = row, ["id"] = id, ["skill_id"] = id };
        foreach (var key in source.GetKeysArray())
            entry[key] = source[key];
        m_skills[id] = entry;
        return true;
    }

    private SkillObject? AddUsableSkill(string id)
    {
        m_usableSkillIDList.Add(id);
        if (IsBvrSkill(GetSkillProp(id)!))
            m_bvrSkillIDList.Add(id);
        return CreateSkillObj(id);
    }

    /// <summary>
    /// Logs an error in a skill's table row. The skill is no longer used after that, so the error is logged only once.
    /// </summary>
    private void RemoveFaultySkill(string id, string message)
    {
        GlobalManager.LogException(new FormatException(message + id));
        if (GetSkillIndex(id) < m_skillIDListIndex)
            m_skillIDListIndex--;
        m_usableSkillIDList.Remove(id);
        m_bvrSkillIDList.Remove(id);
    }

    private SkillObject? CreateSkillObj(string id)
    {
        if (GetSkillProp(id) is not { } entry)
            return null;
        if (!s_createFuncs.TryGetValue(entry.GetString("skill_condition_type", "action"), out var create))
        {
            GlobalManager.LogError("unknown condition type, skill id :" + id);
            return null;
        }
        try
        {
            return m_skillObjects[id] = create(this, id);
        }
        catch (Exception e)
        {
            CombatEx.LogFailure("skill", id, e);
            return null;
        }
    }
}
