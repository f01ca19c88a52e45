namespace Movra.Game;

/// <summary>Extends a weapon's trail in every frame, after the weapon has moved.</summary>
public sealed class UseScript : Component
{
    private const float Lag = 0.033f - 0.02f;

    /// <summary>The weapon's trail.</summary>
    public Trail? weapon;

    protected override void OnLateFrame()
    {
        if (weapon == null)
            return;
        weapon.IsManual = true;
        if (weapon.Time > 0)
            weapon.Record(Time.Now - Lag);
        else
            weapon.Clear();
        weapon.Refresh(Time.Now);
    }
}
