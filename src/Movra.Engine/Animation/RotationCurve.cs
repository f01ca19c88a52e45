using System.Numerics;

namespace Movra.Engine.Animation;

/// <summary>A rotation that runs smoothly through keys, the short way from each to the next.</summary>
public sealed class RotationCurve
{
    private readonly VectorCurve _axis;
    private readonly VectorCurve _real;

    public RotationCurve(IEnumerable<(float Time, Quaternion Value)> keys)
    {
        var all = keys.ToArray();
        for (var i = 1; i < all.Length; i++)
            if (Quaternion.Dot(all[i - 1].Value, all[i].Value) < 0)
                all[i].Value = -all[i].Value;
        _axis = new VectorCurve(Array.ConvertAll(all, k => (k.Time, k.Value.AsVector4().AsVector3())));
        _real = new VectorCurve(Array.ConvertAll(all, k => (k.Time, new Vector3(k.Value.W))));
    }

    public float EndTime => _axis.EndTime;

    public Quaternion Evaluate(float time) =>
        Quaternion.Normalize(new Quaternion(_axis.Evaluate(time), _real.Evaluate(time).X));
}
