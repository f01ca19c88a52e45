namespace Movra.Game;

/// <summary>Creates units that only replay a recorded battle.</summary>
public sealed class WaitForCreateXViewObjects(SceneObject master, List<JsonTree> pss) : WaitForCreateUnits(pss)
{
    protected override IEnumerator Create(JsonTree ps) => ObjectBuilder.instance.CreateXViewObjectAsync(master, ps);
}
