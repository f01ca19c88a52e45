namespace Movra.Game;

/// <summary>Creates several monsters, all at the same position.</summary>
public sealed class WaitForCreateMonsters(SceneObject master, List<JsonTree> monsters, Vector3 pos = default,
    Quaternion? orient = null)
    : WaitForCreateUnits(monsters)
{
    protected override IEnumerator Create(JsonTree monster) =>
        ObjectBuilder.instance.CreateMonsterAsync(master, monster, pos, orient);
}
