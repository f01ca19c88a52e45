namespace Movra.Game;

public partial class ZubUnionController
{
    /// <summary>Whether the alliance can still be asked to help with a construction or study.</summary>
    /// <param name="type">The kind of help.</param>
    public bool CanHelpBuilding(string build_idu, int type) => isJoinUnion && !QueueIsHelp(build_idu, type);

    /// <summary>Whether the player should be told that an alliance could help.</summary>
    public bool CanHelpJoinUnion(string build_idu, int type) =>
        Object.GetFeatureController()!.CheckFeatureIsUnlock("UNION")
            && Object.GetZubCityController()!.HelpJoinUnionFlag
            && !QueueIsHelp(build_idu, type);

    /// <summary>Asks the members to send a resource.</summary>
    public void AskResSupport(string resID, UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request(
            "GroupAction.transportMe", JsonTree.Create("res_id", resID), (_, _, _, reply) => cb?.Invoke(reply));

    /// <summary>Helps all members at once.</summary>
    public void HelpAll(UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request("GroupAction.helpAll", new JsonTree(), (_, _, _, reply) => cb?.Invoke(reply));

    /// <summary>Takes over the list of what members ask help for.</summary>
    public void SetCheckGroupHelpData(JsonTree help) =>
        Object.GetPropController()!.UpdatePropertySet(new JsonTree { ["checkGroupHelp"] = help });

    /// <summary>Work that doesn't run counts as helped: there is nothing to ask for.</summary>
    private bool QueueIsHelp(string build_idu, int type) => WorkAt(build_idu, type) is not { } work || work.GetInt("help") == 1;

    private JsonTree? WorkAt(string build_idu, int type) => type == ZubCityController.HelpResearch
        ? Object.GetZubCityController()!.GetBuildByIdu(build_idu)
        : Object.GetZubCityController()!.TryGetBuildOnUpgradeQueenData(build_idu);
}
