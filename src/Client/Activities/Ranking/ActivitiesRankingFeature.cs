namespace Willowgate;

sealed class ActivitiesRankingFeature : IFeature
{
    public void Register() => ActivityKinds.Own(Activity_Type.RechargeRushValRanking, static def => new RechargeRankingActivityData(def));
}
