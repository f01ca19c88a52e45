namespace Movra.Game;

/// <summary>What the screens about the lord reach for.</summary>
public abstract class LordScreen : XUI
{
    protected const string BagPath = "bagView.item_list";
    protected const string BuildingsPath = "maincity.building_list";

    protected LordScreen() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    protected static SceneObject Player => GlobalManager.main_actor!;
    protected static PropController Store => Player.GetPropController();
    protected static GuideController Points => Player.GetGuideController();
    protected static MainActorController Lord => Player.GetMainActorController();
    protected static ZubItemController Bag => Player.GetZubItemController();
    protected static ZubCityController City => Player.GetZubCityController();
    protected static FeatureController Features => Player.GetFeatureController();
    protected static EquipController Equipment => Player.GetComponent<EquipController>()!;
    protected static GemController Gems => Player.GetComponent<GemController>()!;

    protected static void Open(string screen, params ReadOnlySpan<object?> arguments) =>
        UIMgr.instance.ShowUI(screen, JsonTree.Create(arguments));

    protected static void Tell(string key, bool withIcon = false) => UIMgr.instance.ShowMessage(Localization.Get(key), withIcon);

    protected static void PlaySound(string name) => UIMgr.instance.PlaySound("sound/" + name, "Voice_Sound2");

    /// <summary>Tells the player what a feature still needs, if it is locked.</summary>
    protected static bool CheckUnlocked(string feature)
    {
        var isOpen = Features.CheckFeatureIsUnlock(feature);
        if (!isOpen)
            UIMgr.instance.ShowMessage(Features.GetUnlockTip(feature));
        return isOpen;
    }

    protected void OnTap(string child, Action handler) => xSubObject(child).SetListener(handler);

    protected XList List(string child) => xWidget<XList>(child)!;

    protected void Rewind(string child) => xSubObject(child)!.GetComponentInParent<ScrollView>()?.ResetPosition();

    /// <summary>Draws again on the frame after changes of the store, while the screen is shown.</summary>
    protected void RedrawOn(Action draw, params ReadOnlySpan<string> paths)
    {
        foreach (var path in paths)
            Store.SetPropertyChangeEventListener(path, this, _ => Soon(draw));
    }

    /// <summary>The same for red points.</summary>
    protected void RedrawOnPoints(Action draw, params ReadOnlySpan<string> nodes)
    {
        foreach (var node in nodes)
            Points.SetEventListener(node, this, _ => Soon(draw));
    }

    private void Soon(Action draw)
    {
        if (IsRunning)
            NextFrameOnce(draw.Method.Name, _ => draw());
    }
}
