# The dragon won't rest: who would drop the stars?
scene scenario_bg_tower_unlit.png scenario_title_4.png bgm008_scenario_serious.ogg
enter left scenario_chara_fox.png "ヒバナ"
say left "着いた、てっぺんだ！|ヤミ、どこ？"
quake
enter-large right scenario_chara_dragon.png "ヤミ"
say right "ふああ…… 帰れ、ちびども。|わしは いそがしい。"
say left "ふらふらじゃないか！|すこし 休みなよ。"
say right "休めるものか。|わしが ねたら、|だれが 星を ふらせるのだ。"
music bgm009_scenario_scenariobattle_front_and_behind.ogg
flash
quake
say right "ねむくなど…… ないわあああ！"
hop left
say left "こっちは ねかせるほうか。|@username、いくよ！"
curtain
