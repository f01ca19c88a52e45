namespace Movra.Game;

/// <summary>Creates several monsters, all at the same position.</summary>
public sealed class WaitForCreateMonsters(SceneObject master, List<JsonTree> pss, Vector3 pos = default,
    Quaternion? orient = null)
    : WaitForCreateUnits(pss)
{
    protected override IEnumerator Create(JsonTree ps) =>
        ObjectBuilder.instance.CreateMonsterAsync(master, ps, pos, orient);
}
