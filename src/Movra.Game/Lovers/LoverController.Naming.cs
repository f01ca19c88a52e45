namespace Movra.Game;

// What the dialog for names needs of a child.
public partial class LoverController
{
    public JsonTree GetChildInfo(string id) => Object.GetPropController()!.GetSubJsonTree("ladyInfo.OffspringList." + id) ?? [];

    public void RequestGiveChildName(string id, string cname, UIEventCallback? cb) => GlobalManager.requestMgr.Request(
        "OffspringAction.Naming", JsonTree.Create("OffspringId", id, "OffspringName", cname), (_, _, _, reply) =>
        {
            Object.GetPropController()!.GetSubJsonTree("ladyInfo")?.Merge(reply);
            cb?.Invoke(reply);
        });
}
