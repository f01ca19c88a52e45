namespace Movra.Game;

/// <summary>Keeps a bundle loaded as long as the scene object created from it exists.</summary>
public sealed class AssetBundleRef : Component
{
    private IWaitForLoadAssetBundle? m_reqAssetBundle;

    public void Init(string res_path)
    {
        var previous = m_reqAssetBundle;
        m_reqAssetBundle = AssetBundleManager.instance.LoadBundleOfAsset(res_path);
        m_reqAssetBundle?.IncRef();
        previous?.DecRef();
    }

    protected override void OnDestroyed() => m_reqAssetBundle?.DecRef();
}
