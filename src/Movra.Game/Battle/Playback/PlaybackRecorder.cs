namespace Movra.Game;

/// <summary>Writes down what a battle shows.</summary>
public partial class PlaybackRecorder : XSmartBehaviour
{
    public void RecordCreateXViewObject(SceneObject master, JsonTree ps, Vector3 pos, Quaternion orient)
    {
    }

    public void RecordCreateFx(JsonTree ps)
    {
    }

    public void RecordDestroyFx(string fxUID)
    {
    }
}
