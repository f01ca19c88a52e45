namespace Movra.Game;

/// <summary>A bonus that applies only to the hits and heals of one skill. It has no time limit.</summary>
public sealed class SkillNumericEffect : XEffect
{
    private readonly JsonTree m_skillBonuses;
    private readonly float m_addValue;

    public SkillNumericEffect(JsonTree prop) : base(prop)
    {
        m_skillBonuses = prop.GetSubJsonTree("prop")!.GetSubJsonTree(
            (UNIT)prop.GetInt("unit") == UNIT.PERCENT ? "e_cp_p" : "e_cp")
            ?? throw new InvalidOperationException("skill effect e_cp or e_cp_p error.");
        var casterValues = m_attacker != null ? m_attacker.GetCombatController().GetNakedCp() : JsonTree.Empty;
        m_addValue = NumericEffect.GetAmount(prop, effectLevel, casterValues) * (NumericEffect.IsDebuff(prop) ? -1 : 1);
    }

    public override bool Start()
    {
        AddOrRemoveBonus(true);
        return base.Start();
    }

    protected override void OnStop() => AddOrRemoveBonus(false);

    private void AddOrRemoveBonus(bool add) =>
        m_skillBonuses.AddFloat(m_prop.GetString("numeric_type"), add ? m_addValue : -m_addValue);
}
