namespace Movra.Game;

public class UIARShare : UIARShareBase
{
    public UIARShare() : base("imageUrl") => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public static void Show(Texture texture, string imageUrl) =>
        UIMgr.instance.ShowUI("ARShareUI", JsonTree.Create("texture", texture, "imageUrl", imageUrl));

    protected override void ShareBySystem(string title, string path) =>
        MessengerMgr.instance.SystemShareImage(title, path);

    protected override void ShareByMessenger(string path) => MessengerMgr.instance.ShareImageToMessenger(path);
}
