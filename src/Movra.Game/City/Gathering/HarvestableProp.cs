namespace Movra.Game;

/// <summary>
/// A resource, such as a tree, that disappears after a number of hits. Each hit throws pieces away from the attacker.
/// </summary>
public abstract class HarvestableProp : XSmartBehaviour
{
    private const float offset = 0.3f;
    private const float ThrowDistance = 1.1f;
    private const float PickUpDelay = 0.6f;
    private const float SpreadDegrees = 30;

    /// <summary>Number of pieces that each hit throws.</summary>
    private int m_createWoodNum;

    protected int m_maxCutNum { get; private set; }

    /// <summary>Number of hits that are left.</summary>
    protected int m_curCutNum { get; private set; }

    /// <summary>Template of the pieces, and the resource that they count as.</summary>
    protected abstract (string Template, string Resource) Piece { get; }

    protected virtual int MaxHits => Object.GetPropController().GetInt("tree_cut_num");

    /// <summary>Updates the model to show how much of the resource is left.</summary>
    protected abstract void AdjustTreeHeight();

    protected override void OnCreated()
    {
        base.OnCreated();
        m_maxCutNum = m_curCutNum = MaxHits;
        m_createWoodNum = Object.GetPropController().GetInt("drop_wood_num");
        Object.GetEventController().SetEventListener("be_damage", this, BeDamage);
    }

    private void BeDamage(XEvent e)
    {
        if (m_curCutNum < 1)
            return;
        var attackerPosition = e.ps.GetSceneObject("attacker")?.GetPosition() ?? Transform.Position - Vector3.UnitZ;
        CreateWood(MathUtils.Direction((Transform.Position - attackerPosition) with { Y = 0 }));
        UIMgr.instance.PlaySound("sound/wood_chop", "Voice_Sound2");
        m_curCutNum--;
        AdjustTreeHeight();
        if (m_curCutNum < 1)
            Object.GetBehaviorController().OnDeath(null);
    }

    private void CreateWood(Vector3 away)
    {
        for (var i = 0; i < m_createWoodNum; i++)
        {
            var degrees = SpreadDegrees * (i - (m_createWoodNum - 1) / 2f);
            var direction = Vector3.Transform(away,
                Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * Rotations.RadiansPerDegree));
            var jitter = new Vector3(GlobalManager.xRandom.value, 0, GlobalManager.xRandom.value) * 0.1f;
            var piece = ResDropItem.Create(Piece.Template, Piece.Resource, PickUpDelay);
            piece.Object.Layer = Layers.Get("Wood");
            piece.Throw(Transform.Position + direction * offset, (direction + jitter) * ThrowDistance);
        }
    }
}
