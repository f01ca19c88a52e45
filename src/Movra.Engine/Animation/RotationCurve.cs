/*
 * Interpolates the four components of the quaternions with two vector curves and normalizes the
 * result, since blended components no longer have length 1. The constructor needs at least one
 * key.
 */
using System.Numerics;

namespace Movra.Engine.Animation;

/// <summary>Interpolates smoothly between rotations, always taking the shorter way from one key to the next.</summary>
public sealed class RotationCurve
{
    private readonly VectorCurve _vectorPart;
    private readonly VectorCurve _realPart;

    public RotationCurve(IEnumerable<(float Time, Quaternion Value)> keys)
    {
        var keyArray = keys.ToArray();
        // q and -q are the same rotation, but blending between them would pass through zero. Each
        // key is compared with its already adjusted predecessor, so keys should come in time
        // order.
        for (var i = 1; i < keyArray.Length; i++)
            if (Quaternion.Dot(keyArray[i - 1].Value, keyArray[i].Value) < 0)
                keyArray[i].Value = -keyArray[i].Value;
        _vectorPart = new VectorCurve(Array.ConvertAll(keyArray, k => (k.Time, k.Value.AsVector4().AsVector3())));
        _realPart = new VectorCurve(Array.ConvertAll(keyArray, k => (k.Time, new Vector3(k.Value.W))));
    }

    public float EndTime => _vectorPart.EndTime;

    public Quaternion Evaluate(float time) =>
        Quaternion.Normalize(new Quaternion(_vectorPart.Evaluate(time), _realPart.Evaluate(time).X));
}
