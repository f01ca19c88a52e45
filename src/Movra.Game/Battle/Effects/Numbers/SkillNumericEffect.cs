namespace Movra.Game;

/// <summary>
/// A bonus that applies only to the hits and heals of one skill. The effect belongs to the skill and has no time limit.
/// </summary>
public sealed class SkillNumericEffect : XEffect
{
    private readonly JsonTree m_values;
    private readonly float m_addValue;

    public SkillNumericEffect(JsonTree prop) : base(prop)
    {
        m_values = prop.GetSubJsonTree("prop")!.GetSubJsonTree(
            (UNIT)prop.GetInt("unit") == UNIT.PERCENT ? "e_cp_p" : "e_cp")
            ?? throw new InvalidOperationException("skill effect e_cp or e_cp_p error.");
        var naked = m_attacker != null ? m_attacker.GetCombatController().GetNakedCp() : JsonTree.Empty;
        m_addValue = NumericEffect.GetAmount(prop, effectLevel, naked) * (NumericEffect.IsDebuff(prop) ? -1 : 1);
    }

    public override bool Start()
    {
        AddValue(true);
        return base.Start();
    }

    protected override void OnStop() => AddValue(false);

    private void AddValue(bool add) =>
        m_values.AddFloat(m_prop.GetString("numeric_type"), add ? m_addValue : -m_addValue);
}
