namespace Movra.Game;

/// <summary>Updates the running attacks and keeps the objects of finished attacks for reuse.</summary>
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
            // Reports the end of the attack, because the skill waits for it. A rage skill would otherwise keep the
            // whole battle frozen.
            AttackController.ReportEnd(context, broken: true);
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
        var attack = GetPool(attackType).TryPop(out var idle) ? idle : create();
        m_attackCtrls.Add(attack);
        return attack;
    }

    public void Free(string attackType, AttackController attack)
    {
        m_attackCtrls.Remove(attack);
        GetPool(attackType).Push(attack);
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
        // Extends the time limits while the world map hides the city, because the city's projectiles don't move then.
        if (GlobalManager.sceneRoot != null && !GlobalManager.sceneRoot.ActiveSelf)
        {
            m_attackCtrls.ForEach(static attack => attack.TimeInit());
            return;
        }
        // The list can shrink during the loop: a hit that decides the battle may end all attacks.
        for (var i = m_attackCtrls.Count - 1; i >= 0; i = Math.Min(i, m_attackCtrls.Count) - 1)
            m_attackCtrls[i].OnLogicFrameUpdate();
    }

    private Stack<AttackController> GetPool(string attackType) =>
        m_freeList.TryGetValue(attackType, out var idle) ? idle : m_freeList[attackType] = [];
}
