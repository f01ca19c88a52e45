namespace Movra.Game;

/// <summary>Makes units that only show a recorded battle.</summary>
public sealed class WaitForCreateXViewObjects(SceneObject master, List<JsonTree> pss) : WaitForCreateUnits(pss)
{
    protected override IEnumerator Create(JsonTree ps) => ObjectBuilder.instance.CreateXViewObjectAsync(master, ps);
}
