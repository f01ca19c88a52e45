namespace Movra.Game;

public partial class ZubUnionController
{
    /// <summary>Whether the alliance can still be asked to help with a construction or study.</summary>
    /// <param name="type">The kind of help.</param>
    public bool CanHelpBuilding(string build_idu, int type) =>
        Object.GetPropController()!.GetString("group.gid").Length > 0
        && WorkAt(build_idu, type) is { } work && work.GetInt("help") != 1;

    /// <summary>Whether the player should be told that an alliance could help. There are none to join yet.</summary>
    public bool CanHelpJoinUnion(string build_idu, int type) => false;

    /// <summary>Helps all members at once.</summary>
    public void HelpAll(UIEventCallback? cb) => GlobalManager.requestMgr.Request("GroupAction.helpAll", new JsonTree(), (_, _, _, reply) => cb?.Invoke(reply));

    /// <summary>Takes over the list of what members ask help for.</summary>
    public void SetCheckGroupHelpData(JsonTree help) => Object.GetPropController()!.UpdatePropertySet(new JsonTree { ["group.help_list"] = help });

    private JsonTree? WorkAt(string build_idu, int type) => type == ZubCityController.HelpResearch
        ? Object.GetZubCityController()!.GetBuildByIdu(build_idu)
        : Object.GetZubCityController()!.TryGetBuildOnUpgradeQueenData(build_idu);
}
