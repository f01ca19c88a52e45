namespace Movra.Game;

// Loads what a battle needs before it starts, so that nothing has to be loaded during the fight.
public partial class ResourceManager
{
    private WaitForPreLoadAssets? m_preLoadAsync;

    public bool isPreloading { get; private set; }

    /// <summary>Loads the models, effects and sounds for a battle of the given units.</summary>
    /// <param name="beforeBattlePreload">Whether the battle hasn't been opened yet. Such an early preload is skipped
    /// while another one is running.</param>
    public IEnumerator PreloadAsync(List<JsonTree> units, bool beforeBattlePreload)
    {
        if (isPreloading && beforeBattlePreload)
            yield break;
        isPreloading = true;
        try
        {
            var assets = new Dictionary<string, WaitForLoadLevel.enProloadTypes>();
            foreach (var unit in units)
            {
                assets.TryAdd(unit.GetString("res_path"), WaitForLoadLevel.enProloadTypes.Template);
                PreloadController.GetPreLoadSkillFxResources(assets, unit);
                AnimationController.GetPreLoadResources(assets);
            }
            assets[ConfigManager.misc.GetString("bgm_battle")] = WaitForLoadLevel.enProloadTypes.AudioClip;
            AvatarController.GetPreLoadResource(assets, units.Count);
            HudMgr.GetPreLoadResource(assets);
            ObjectBuilder.GetPreLoadResource(assets);
            assets.Remove("");
            // Release what the previous preload has loaded.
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
