namespace Movra.Game;

// Loads what a battle needs before it starts, so that nothing has to be loaded during the fight.
public partial class ResourceManager
{
    private WaitForPreLoadAssets? m_preLoadAsync;

    public bool isPreloading { get; private set; }

    /// <summary>Loads the models, effects and sounds that the given units need.</summary>
    /// <param name="beforeBattlePreload">Whether this is only an early start, which does nothing while another preload
    /// is running.</param>
    public IEnumerator PreloadAsync(List<JsonTree> xoDatas, bool beforeBattlePreload)
    {
        if (isPreloading && beforeBattlePreload)
            yield break;
        isPreloading = true;
        try
        {
            var assets = new Dictionary<string, WaitForLoadLevel.enProloadTypes>();
            foreach (var unit in xoDatas)
            {
                assets.TryAdd(unit.GetString("res_path"), WaitForLoadLevel.enProloadTypes.Template);
                PreloadController.GetPreLoadSkillFxResources(assets, unit);
                AnimationController.GetPreLoadResources(assets);
            }
            assets[ConfigManager.misc.GetString("bgm_battle")] = WaitForLoadLevel.enProloadTypes.AudioClip;
            AvatarController.GetPreLoadResource(assets, xoDatas.Count);
            HudMgr.GetPreLoadResource(assets);
            ObjectBuilder.GetPreLoadResource(assets);
            assets.Remove("");
            // Release what the last battle needed.
            if (m_preLoadAsync is { isLoadOver: true } previousPreload)
                previousPreload.Dispose();
            m_preLoadAsync = new WaitForPreLoadAssets(assets);
            ScheduleWaitForRequest(m_preLoadAsync);
            if (!m_preLoadAsync.isLoadOver)
                yield return m_preLoadAsync;
        }
        finally
        {
            isPreloading = false;
        }
    }
}
