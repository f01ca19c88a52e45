/*
 * Holds one particle's state, in local or world space depending on ParticleSystem.IsLocal.
 */
using System.Numerics;

namespace Movra.Engine.Particles;

internal struct Particle
{
    public Vector3 Position;
    public Vector3 Velocity;
    public float Age;
    public float Life;
    public float Size;
    public float Angle;
    public float Spin;
}
