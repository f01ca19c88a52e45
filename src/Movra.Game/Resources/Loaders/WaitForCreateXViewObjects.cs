namespace Movra.Game;

/// <summary>Creates units that only replay a recorded battle.</summary>
public sealed class WaitForCreateXViewObjects(SceneObject master, List<JsonTree> units) : WaitForCreateUnits(units)
{
    protected override IEnumerator Create(JsonTree unit) => ObjectBuilder.instance.CreateXViewObjectAsync(master, unit);
}
