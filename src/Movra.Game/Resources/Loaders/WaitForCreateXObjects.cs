namespace Movra.Game;

/// <summary>Creates units for a battle.</summary>
public class WaitForCreateXObjects(SceneObject master, List<JsonTree> pss, Vector3 pos, Quaternion orient)
    : WaitForCreateUnits(pss)
{
    public WaitForCreateXObjects(SceneObject master, List<JsonTree> pss)
        : this(master, pss, Vector3.Zero, Quaternion.Identity)
    {
    }

    protected override IEnumerator Create(JsonTree ps) =>
        ObjectBuilder.instance.CreateXObjectAsync(master, ps, pos, orient);
}
