namespace Movra.Game;

/// <summary>Knocks a replayed unit back.</summary>
public sealed class HitBackController : ReplayMotion
{
    public void HitBack(Vector3 pos, float time) => MoveTo(pos, time).Ease(Easing.OutQuad);
}
