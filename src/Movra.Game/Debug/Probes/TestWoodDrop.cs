namespace Movra.Game;

/// <summary>Throws five objects outwards in a fan when the key J is pressed.</summary>
public sealed class TestWoodDrop : Component
{
    /// <summary>The resource path of the objects.</summary>
    public string wood = "DroppedLog";

    public float offset = 0.2f;

    /// <summary>The speed at which the objects are thrown.</summary>
    public float force = 2;

    protected override void OnFrame()
    {
        if (!InputState.Current.WasPressed(Key.J))
            return;
        for (var i = 0; i < 5; i++)
        {
            var direction = Vector3.Transform(-Vector3.UnitX, Rotations.FromEuler(0, i * 20, 0));
            GlobalManager.CreateTemplate(Object, wood, direction * offset,
                Quaternion.Identity)!.CheckAddComponent<Body>().Velocity = direction * force;
        }
    }
}
