/*
 * Takes a photo from the camera, the gallery or a dropped file to an upload. Each source hands its
 * texture to OpenCrop, the crop screen returns the square through GetNewHead, and only then is the
 * OK button enabled. The upload's callback marks the portrait in the store and closes the screen.
 */
namespace Movra.Game;

/// <summary>Uploads a photo as the lord's portrait.</summary>
public class UIChangeHeadIcon : LordScreen
{
    private const string CameraPermission = "android.permission.CAMERA",
        StoragePermission = "android.permission.WRITE_EXTERNAL_STORAGE";

    private Texture? m_tex;

    public static void Show() => Open("ChangeHeadIconUI");

    /// <summary>
    /// Returns whether the app has a permission. If not, requests it; the player has to tap the button again after
    /// granting it.
    /// </summary>
    public static bool CheckPermission(string permission)
    {
        var device = DeviceInfo.Current.Services;
        if (device.HasPermission(permission))
            return true;
        device.RequestPermission(permission);
        return false;
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        // Has to stay disabled until GetNewHead has set m_tex, because the upload handler relies
        // on it being non-null.
        xButton("okBtn").SetEnabled(false);
        SetActive("headImg", false);
        SetActive("selectView", false);
    }

    public void OpenCrop(Texture tex) => UIChangePhoto.Show(tex, GetNewHead);

    /// <summary>Shows the cropped photo, so that the player can confirm the upload.</summary>
    public void GetNewHead(Texture tex)
    {
        xWidget<Picture>("headImg").Texture = m_tex = tex;
        SetActive("headImg", true);
        xButton("okBtn").SetEnabled(true);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("headBtn", () => SetActive("selectView", true));
        OnTap("closeViewBtn", () => SetActive("selectView", false));
        OnTap("tipsBtn", static () => UITip.ShowTextTip(Text("avator_notice")));
        OnTap("cameraBtn", () => RequestPhoto(PhotoMgr.TakePhoto, CameraPermission, StoragePermission));
        OnTap("galleryBtn", () => RequestPhoto(PhotoMgr.OpenGallery, StoragePermission));
        OnTap("okBtn", () => Player.GetZubPropController().UploadHeadIcon(m_tex!.Pixels!.ToJpeg(), _ =>
        {
            Store.UpdatePropertySet(new JsonTree { ["lord.p_head"] = 1 });
            CloseUI();
        }));
    }

    protected override void OnRenderFrameUpdate()
    {
        // Polled each frame; a dropped file needs no permission request here and goes straight to
        // cropping.
        if (InputState.Current.DroppedFile is { } path)
            PhotoMgr.GetPhoto(path, OpenCrop);
    }

    private void RequestPhoto(Action<ImgCallbackFunc> pickPhoto, params string[] permissions)
    {
        // All stops at the first missing permission. With neither camera nor storage access, the
        // first tap on the camera button requests only the camera, and storage is requested on a
        // later tap, once the camera is granted.
        if (!permissions.All(CheckPermission))
            return;
        SetActive("selectView", false);
        pickPhoto(OpenCrop);
    }
}
