namespace Movra.Game;

/// <summary>An entry of the menu "More".</summary>
public partial class UIOtherButton : XUIBehaviour
{
    /// <summary>The id of the feature.</summary>
    public string m_id { get; private set; } = "";

    private static SceneObject Player => GlobalManager.main_actor!;

    private static FeatureController Features => Player.GetFeatureController();

    public void SetButton(string id)
    {
        m_id = id;
        Object.Name = id;
        ShowRedPoint(false);
        var cfg = Features.GetFeatureCfg(id) ?? JsonTree.Empty;
        var isOpen = Features.CheckFeatureIsUnlock(id, cfg);
        if (Features.CheckFeatureIsGMSee(id))
            Object.SetActive(Player.GetPropController().isAdmin());
        xWidget<Sprite>("icon").SetSpriteName(id == "ACCOUNT_NUMBERS" ? "btn_google2" : cfg.GetString("icon"));
        xLabel("Label").SetTextKey(cfg.GetString("name"));
        Object.GetComponent<XLockMark>()?.isLocked = !isOpen;
        GuideActionManager.ForceAddClickRect("btn_" + id, Object);
        xSubObject("bg").SetListener(() =>
        {
            if (isOpen)
                OpenWindow(id);
            else
                UIMgr.instance.ShowMessage(Features.GetUnlockTip(id));
        });
    }

    public void ShowRedPoint(bool show) => Object.SetGuidePoint(show);

    public void SetBg(string sprite) => xWidget<Sprite>("bg").SetSpriteName(sprite);

    public void ShowBg(bool show) => FindChild("bg")?.SetActive(show);

    public void ShowIconName(bool show) => FindChild("Label")?.SetActive(show);

    /// <summary>Does nothing, because the name is always a text here.</summary>
    public void ShowTxtName(bool show)
    {
    }
}
