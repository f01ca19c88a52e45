namespace Movra.Game;

/// <summary>Invites a player without an alliance into the strongest one.</summary>
public static class UIStrongestUnionJoin
{
    private const string Screen = "StrongestUnionJoinUI";

    public static void Show(bool isForce) => UIMgr.instance.ShowUI(Screen, JsonTree.Create("isForce", isForce));
}
