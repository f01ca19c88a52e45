namespace Movra.Game;

/// <summary>
/// Runs the attacks under way, after the units and their visual effects, and keeps those that are over for the next.
/// </summary>
public sealed class AttackMgr : XBattleSmartBehaviour
{
    private static readonly Dictionary<string, Func<AttackController>> m_attackObjectNames = new()
    {
        ["general"] = static () => new GeneralAttackController(),
        ["fly"] = static () => new FlyAttackController(),
        ["fly_collider"] = static () => new FlyColliderAttackController(),
        ["fall"] = static () => new FallAttackController(),
        ["chain"] = static () => new ChainAttackController(),
    };

    private readonly Dictionary<string, Stack<AttackController>> m_freeList = [];
    private readonly List<AttackController> m_attackCtrls = [];

    public static AttackMgr instance { get; private set; } = null!;

    public IReadOnlyList<AttackController> attackCtrls => m_attackCtrls;

    public static bool IsAttackType(string type) => m_attackObjectNames.ContainsKey(type);

    public AttackController? DoAttack(in AttackContext context) =>
        DoAttack(context, context.skillProp.GetString("attack_type"));

    /// <returns>Null for an unknown type.</returns>
    public AttackController? DoAttack(in AttackContext context, string attackType)
    {
        if (Alloc(attackType) is not { } attack)
        {
            // Its skill waits for this, and a rage skill holds the whole battle meanwhile.
            AttackController.TellEnd(context, broken: true);
            return null;
        }
        attack.attackCxt = context;
        attack.DoAttack();
        return attack;
    }

    public AttackController? Alloc(string attackType)
    {
        if (!m_attackObjectNames.TryGetValue(attackType, out var create))
        {
            GlobalManager.LogError("unknown attack type, attack type :" + attackType);
            return null;
        }
        var attack = FreeOf(attackType).TryPop(out var idle) ? idle : create();
        m_attackCtrls.Add(attack);
        return attack;
    }

    public void Free(string attackType, AttackController attack)
    {
        m_attackCtrls.Remove(attack);
        FreeOf(attackType).Push(attack);
    }

    public void ClearAllAttackObjects()
    {
        foreach (var attack in Enumerable.Reverse(m_attackCtrls).ToList())
            attack.AttackEnd();
        m_freeList.Clear();
        m_attackCtrls.Clear();
    }

    public void CheckFreeze(XEvent e) => m_attackCtrls.ForEach(attack => attack.CheckFreeze(e));

    protected override void OnCreated() => instance = this;

    protected override void OnLogicFrameUpdate()
    {
        // Under the world map the city's projectiles rest, which mustn't count against their attacks.
        if (GlobalManager.sceneRoot != null && !GlobalManager.sceneRoot.ActiveSelf)
        {
            m_attackCtrls.ForEach(static attack => attack.TimeInit());
            return;
        }
        // A hit that decides the battle may end all of them.
        for (var i = m_attackCtrls.Count - 1; i >= 0; i = Math.Min(i, m_attackCtrls.Count) - 1)
            m_attackCtrls[i].OnLogicFrameUpdate();
    }

    private Stack<AttackController> FreeOf(string attackType) =>
        m_freeList.TryGetValue(attackType, out var idle) ? idle : m_freeList[attackType] = [];
}
