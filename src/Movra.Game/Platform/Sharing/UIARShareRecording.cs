namespace Movra.Game;

public class UIARShareRecording : UIARShareBase
{
    public UIARShareRecording() : base("videoUrl") => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public static void Show(Texture texture, string videoUrl) =>
        UIMgr.instance.ShowUI("ARShareRecordingUI", JsonTree.Create("texture", texture, "videoUrl", videoUrl));

    protected override void ShareBySystem(string title, string path) =>
        MessengerMgr.instance.SystemShareVideo(title, path);

    protected override void ShareByMessenger(string path) => MessengerMgr.instance.ShareVideoToMessenger(path);
}
