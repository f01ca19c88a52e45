namespace Movra.Game;

/// <summary>Wakes a sleeping unit when an enemy comes near.</summary>
public sealed class SleepAlerter : Component, ITriggerReceiver
{
    public SceneObject? alerter_object { get; set; }

    public void OnTriggerEnter(Collider other)
    {
        if (alerter_object == null || other.Object.Tag != "XObject"
            || other.Object.FindCombatController()?.IsEnemy(alerter_object) != true)
            return;
        alerter_object.GetBehaviorController().Alert();
        Destroy(Object);
    }

    public void OnTriggerExit(Collider other)
    {
    }
}
