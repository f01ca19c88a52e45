namespace Movra.Game;

/// <summary>Creates units for a battle.</summary>
public class WaitForCreateXObjects(SceneObject master, List<JsonTree> units, Vector3 pos, Quaternion orient)
    : WaitForCreateUnits(units)
{
    public WaitForCreateXObjects(SceneObject master, List<JsonTree> units)
        : this(master, units, Vector3.Zero, Quaternion.Identity)
    {
    }

    protected override IEnumerator Create(JsonTree unit) =>
        ObjectBuilder.instance.CreateXObjectAsync(master, unit, pos, orient);
}
